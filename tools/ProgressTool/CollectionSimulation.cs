/// <summary>Plays five real matches a day, spends what they earn, and prints how the collection grows.</summary>
/// <remarks>
/// The player follows their missions, and tries for a starter deck twice a day. They buy packs of their first order and craft its
/// cards, the cheapest first, until they can build any deck of it. After that they do the same with the whole set.
/// </remarks>
internal sealed class CollectionSimulation
{
    private const int MatchesPerDay = 5;
    private const int StarterAttemptsPerDay = 2;
    private const int StarterDeckCount = 6;
    private const Order FavouriteOrder = Order.Mountain;
    private const string Coins = "basiccurrency";
    private const string Shards = "premiumcurrency";
    private const string Dust = "craftingcurrency";

    private readonly TestCluster cluster;
    private readonly ScriptedPlayer player;
    private readonly CardAsset[] allCards;
    private readonly CardAsset[] orderCards;
    private readonly HashSet<string> milestones = [];
    private readonly DateTimeOffset start;
    private int packsOpened;
    private int matchesPlayed;
    private int matchesWon;
    private int missionsCompleted;

    public CollectionSimulation(TestCluster cluster)
    {
        this.cluster = cluster;
        var server = cluster.StartServer();
        player = new ScriptedPlayer(cluster, server);
        allCards = server.Get(static () => CardsAsset.Instance.AllCards.Where(CardAssetExt.IsCollectable).ToArray());
        orderCards = [.. allCards.Where(static card => card.OrderMatches(FavouriteOrder) && !card.IsCrossOrderCombo)];
        start = cluster.UtcNow;
    }

    private TestGameClient Client => player.Client;

    private int OwnedCardCount => allCards.Count(card => CountCopies(card) > 0);

    private bool HasWholeOrder => !orderCards.Any(LacksCopy);

    public void Run(int days)
    {
        Console.WriteLine("day  won  missions  level  packs  decks  first order  cards  copies  coins  shards  dust  achievement points");
        while (!player.Onboarding.CompletedTrainingGames())
            player.PlayTutorial();
        for (var day = 1; day <= days; day++)
        {
            for (var match = 0; match < MatchesPerDay; match++)
            {
                PlayMatch(mayTryForStarter: match < StarterAttemptsPerDay);
                Spend();
                PrintMilestones(day);
            }
            if (day <= 7 || day % 7 == 0 || day == days)
                PrintDay(day);
            Client.LogOut();
            cluster.SkipTime(start.AddDays(day) - cluster.UtcNow);
            Client.LogIn();
        }

        var unfinished = Client
            .Half<AchievementComponentClient>()
            .Achievements.Where(static achievement => !achievement.IsStageComplete(0));
        Console.WriteLine(
            $"no stage of: {string.Join(", ", unfinished.Select(static achievement => achievement.achievementConfig.title))}"
        );
        Console.WriteLine($"packs a day: {(double)packsOpened / days:0.00}");
    }

    private static int GetMaxCopies(CardAsset card) => card.type.GetMaxValidDigitalCopies();

    private int CountCopies(CardAsset card) => (int)Client.Half<CardLibraryClient>().GetNumCopies(card.id);

    private bool LacksCopy(CardAsset card) => CountCopies(card) < GetMaxCopies(card);

    private int GetPercentOwned(CardAsset[] cards) => 100 * cards.Sum(CountCopies) / cards.Sum(GetMaxCopies);

    private void PlayMatch(bool mayTryForStarter)
    {
        var missions = player.Missions.ActiveDailyMissions.Select(static mission => mission.missionType).ToList();
        var needsPractice = missions.Exists(static mission => mission is MissionMatchType { opponentType: MissionOpponentType.AI });
        var unbeatenOrders = player.ListUnbeatenOrders().ToList();
        var deck = ChooseDeck(missions);

        var digest =
            needsPractice || (mayTryForStarter && unbeatenOrders.Count > 0)
                ? player.PlayPractice(unbeatenOrders.FirstOrDefault(Order.Storm), deck)
                : player.PlayCasual(deck);
        matchesPlayed++;
        matchesWon += digest.wasWinner ? 1 : 0;
        missionsCompleted += digest.missions.Count(static mission => mission.IsComplete && !mission.missionType.isHidden);
    }

    /// <summary>A deck of the order that a mission asks for, or else every other match the first deck.</summary>
    private UserDeck ChooseDeck(List<MissionType> missions)
    {
        var decks = player.Decks.ToList();
        var wantedElements = missions
            .OfType<MissionCardType>()
            .Select(static mission => mission.element)
            .Where(static element => element != ElementBits.Any);
        return decks.Find(deck => wantedElements.Any(element => element.ToOrder() == deck.Hero.stats[0].ToOrder()))
            ?? decks[matchesPlayed % 2 == 0 ? 0 : matchesPlayed / 2 % decks.Count];
    }

    private void Spend()
    {
        const int ProgressThatOpensStore = 3;
        if (player.Onboarding.OnboardingProgress >= ProgressThatOpensStore)
        {
            var pack = HasWholeOrder ? "booster" : $"booster-{FavouriteOrder.ToString().ToLowerInvariant()}";
            var hasVip = Client.Get(() => player.Missions.AreWeeklyMissionsUnlocked);
            TryBuy(hasVip ? pack : "vip", Shards);
            var hasWelcomeBundle =
                Client.Half<StoreClient>().TryGetCurrentRestrictedPurchaseLevel("welcome-bundle", out var bought) && bought > 0;
            TryBuy(hasWelcomeBundle ? pack : "welcome-bundle", Coins);
        }
        packsOpened += player.OpenEverything().Count(static opened => opened.Payout is BoosterPack);

        var wanted = (HasWholeOrder ? allCards : orderCards).Where(LacksCopy);
        foreach (var card in wanted.OrderBy(GetCraftingCost).ToList())
        {
            if (GetCraftingCost(card) <= Client.Credit(Dust))
                Client.Craft(card.id);
        }
    }

    private int GetCraftingCost(CardAsset card) => Client.Get(() => CardFragmentConverters.Instance.GetCraftingCost(card));

    private void TryBuy(string productId, string currencyId)
    {
        if (
            Client.Half<StoreClient>().TryGetProduct(productId, out var product)
            && product.BasePrice[currencyId] <= Client.Credit(currencyId)
        )
            Client.Buy(productId, currencyId, product.BasePrice[currencyId]);
    }

    private void PrintMilestones(int day)
    {
        (string Name, bool IsReached)[] candidates =
        [
            ("first pack", packsOpened > 0),
            ("onboarding complete", player.Onboarding.OnboardingProgress == OnboardingConfig.FinalProgress),
            ("all starter decks", player.Decks.Count() == StarterDeckCount),
            ("all copies of the first order, so any deck of it", HasWholeOrder),
            ("VIP", Client.Get(() => player.Missions.AreWeeklyMissionsUnlocked)),
            ("every card once", OwnedCardCount == allCards.Length),
            ("all copies of every card", !allCards.Any(LacksCopy)),
        ];
        foreach (var (name, _) in candidates.Where(milestone => milestone.IsReached && milestones.Add(milestone.Name)))
            Console.WriteLine(
                day == 1 ? $"     {name}: after {(cluster.UtcNow - start).TotalMinutes:0} minutes" : $"     {name}: day {day}"
            );
    }

    private void PrintDay(int day)
    {
        var level = Client.ServerHalf<OnlineUserServer>().GetTotalLevel();
        var points = Client.Get(Client.Half<AchievementComponentClient>().TotalAchievementPoints);
        Console.WriteLine(
            $"{day, 3}{100 * matchesWon / matchesPlayed, 4}%{missionsCompleted, 10}{level, 7}{packsOpened, 7}{player.Decks.Count(), 7}{GetPercentOwned(orderCards), 12}%"
                + $"{100 * OwnedCardCount / allCards.Length, 6}%{GetPercentOwned(allCards), 7}%{Client.Credit(Coins), 7}{Client.Credit(Shards), 8}{Client.Credit(Dust), 6}{points, 20}"
        );
    }
}
