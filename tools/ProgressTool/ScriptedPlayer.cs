using Move = (Player.ActionType Action, int Card);

/// <summary>
/// A client without screens that plays hosted matches. It follows the tutorials, and otherwise moves as the middling AI would.
/// </summary>
internal sealed class ScriptedPlayer
{
    /// <summary>The script answers at once. This much time is added for each of its moves, as a person would take it.</summary>
    private const double SecondsPerMove = 8;
    private const double MatchFrameSeconds = 0.5;
    private const int MaxMatchFrames = 50_000;

    private readonly TestCluster cluster;
    private readonly TestServer server;
    private int movesInMatch;
    private bool onlyDraws;

    public ScriptedPlayer(TestCluster cluster, TestServer server)
    {
        this.cluster = cluster;
        this.server = server;
        Client = cluster.StartHeadlessPlayer(server, "Ada");
        Client.Boards.Act = ChooseMove;
    }

    public TestGameClient Client { get; }

    public MissionComponentClient Missions => Client.Half<MissionComponentClient>();

    public OnboardingControllerClient Onboarding => Client.Half<OnboardingControllerClient>();

    public IEnumerable<UserDeck> Decks => Client.ServerHalf<DeckListServer>().AllDecks;

    /// <param name="triesToWin">If false, the player stops playing cards once the tutorial lets them.</param>
    public MatchEndDigest PlayTutorial(bool triesToWin = true)
    {
        onlyDraws = !triesToWin;
        return Play(() => Client.StartPrivateMatch(done => Client.Lobbies.FormPrivateAITutorialLobby(TutorialMatch.None, done)));
    }

    public MatchEndDigest PlayPractice(Order opponent, UserDeck deck) => Play(() => Client.StartPracticeMatch(opponent, deck.Id));

    /// <summary>Nobody else is searching, so the opponent is an AI.</summary>
    public MatchEndDigest PlayCasual(UserDeck deck) =>
        Play(() =>
        {
            Client.Search(MatchmakingType.Casual);
            Client.Accept(LobbyType.Matchmade, deck.Id);
            Client.JoinStartedMatch(LobbyType.Matchmade);
            Client.WaitForBoard();
        });

    /// <summary>Opens all packs and chests, and returns what was opened.</summary>
    public List<(CurrencyAsset Payout, List<Reward> Contents)> OpenEverything()
    {
        var opened = new List<(CurrencyAsset, List<Reward>)>();
        var payouts = Client.Get(static () =>
            PayoutCatalog.Instance.GetAssetsOfType<CurrencyAsset>().Where(static payout => payout is BoosterPack or LootChest).ToList()
        );
        while (payouts.Find(payout => Client.Credit(payout.PayoutId) > 0) is { } payout)
            opened.Add((payout, Client.Open(payout.PayoutId)));
        return opened;
    }

    /// <summary>The orders whose starter deck can still be won in practice.</summary>
    public IEnumerable<Order> ListUnbeatenOrders() =>
        Missions
            .ActiveHiddenMissions.Select(static mission => mission.missionType)
            .OfType<MissionMatchType>()
            .Select(static mission => mission.order);

    private MatchEndDigest Play(Action startMatch)
    {
        movesInMatch = 0;
        startMatch();
        for (var frame = 0; Client.HasBoardClient; frame++)
        {
            if (frame == MaxMatchFrames)
                throw new TimeoutException("The match did not end");
            cluster.Step(seconds: MatchFrameSeconds);
        }
        var digest = Client.PlayToEnd();
        onlyDraws = false;
        cluster.SkipTime(TimeSpan.FromSeconds(movesInMatch * SecondsPerMove));
        return digest;
    }

    private Move? ChooseMove(RecordingBoard board)
    {
        var tutorialStages = Client.Match.Object.Get<TutorialPlayerBase>()?.Stages.Where(static stage => !stage.EndsActionPhase);
        var moveIndex = movesInMatch++;
        if (tutorialStages?.ElementAtOrDefault(moveIndex)?.Expected is { } expected)
            return expected;
        if (onlyDraws)
            return (Player.ActionType.Draw, 0);

        // The match's thread is waiting for this move, so its board can be used for trials.
        var match = server.Matches.Last().Board!.Board;
        var opponentProfile = match.m_AIProfile;
        match.m_AIProfile = server.Get(static () => AIProfiles.Instance[AIProfiles.AIProfileIndex.LongQueue_Normal]);
        var choice = server.Get(() => ActionChoice.Of(match.players[board.CurrentPlayer]));
        match.m_AIProfile = opponentProfile;
        return (choice.m_Action, choice.m_Card?.ID ?? 0);
    }
}
