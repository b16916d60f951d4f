using System.Reflection;
using Tarvel.Infrastructure;

/// <summary>A client calls everything with random and extreme arguments, and keeps its own accounts from the replies alone.</summary>
public class CollectionFuzzTests(ITestOutputHelper output) : PlayerTest(PlayerProgressExt.OmitGoals)
{
    private const int Calls = 100_000;
    private const int CallsPerFrame = 25;
    private const int CallsPerLogin = 25_000;

    private static readonly Type[] Targets =
    [
        typeof(StoreServer),
        typeof(PayoutOpener),
        typeof(CardLibraryServer),
        typeof(DeckListServer),
        typeof(OnlineUserServer),
        typeof(NewItemTrackerServer),
        typeof(AvailableUserListerServer),
    ];

    private static readonly int[] Numbers = [0, 1, 1, 1, 1, 2, 3, -1, -100, 65_536, 21_474_837, 42_949_673, int.MaxValue, int.MinValue];
    private static readonly string[] OddTexts =
    [
        "",
        "/",
        "collections",
        "2026-01-01T00:00:00Z",
        "\"\\\0\n{}",
        "😀",
        new('x', 100),
        new('x', 101),
        new('y', 1000),
    ];

    private readonly Random random = new(26);
    private readonly Dictionary<string, long> credit = [];
    private readonly Dictionary<int, int> copies = [];
    private readonly HashSet<string> unlocks = [];
    private readonly Dictionary<string, int> successes = [];
    private StoreConfig store = null!;
    private int openCalls;

    [Fact]
    public void NothingIsMintedOrLost()
    {
        store = Server.Get(static () => StoreConfigManager.Instance.Config!);
        var methods = Targets.SelectMany(NetworkBehaviour.GetRPCMethods).ToArray();
        for (var sent = 0; sent < Calls; sent += CallsPerFrame)
        {
            if (sent % CallsPerLogin == 0)
                RestartAndRefill();
            Ada.Do(() =>
            {
                foreach (var method in random.GetItems(methods, CallsPerFrame))
                    Call(method);
            });
            Cluster.Step();
        }
        RestartAndRefill();

        output.WriteLine(string.Join(", ", successes));
        successes.Keys.ShouldBe(["PurchaseStoreProduct", "OpenPayout", "CraftCard", "UnlockRarityUnlockAsset"], ignoreOrder: true);
        Cluster.Errors.ShouldAllBe(static error => error.Contains("Tried to craft digital copy of unsupported card"));
    }

    private void RestartAndRefill()
    {
        Cluster.StepUntil(() => openCalls == 0);
        Cluster.Step(frames: 2);
        CheckAccounts();
        CrashAndLogIn();
        CheckAccounts();
        foreach (var (currency, amount) in new[] { (Coins, 20_000), (Shards, 3_000), (Dust, 5_000) })
        {
            Ada.Give(currency, amount);
            Add(currency, amount);
        }
    }

    private void CheckAccounts() =>
        Ada.Do(() =>
        {
            var inventory = Ada.Half<InventoryClient>();
            foreach (var currency in PayoutCatalog.Instance.GetAssetsOfType<CurrencyAsset>())
            {
                ((long)inventory.GetCredit(currency)).ShouldBe(credit.GetValueOrDefault(currency.PayoutId), currency.PayoutId);
                inventory.GetCredit(currency).ShouldBeGreaterThanOrEqualTo(0);
            }
            PayoutCatalog
                .Instance.GetAssetsOfType<UnlockAsset>()
                .Where(inventory.IsUnlocked)
                .Select(static unlock => unlock.PayoutId)
                .ShouldBe(unlocks, ignoreOrder: true);
            foreach (var card in CardsAsset.Instance.AllCards)
                ((int)Ada.Half<CardLibraryClient>().GetNumCopies(card.id)).ShouldBe(
                    copies.GetValueOrDefault(card.id),
                    card.frontFacingName
                );
            Ada.Half<DeckListClient>().Count.ShouldBeLessThanOrEqualTo(DeckListServer.MaxDecks);
        });

    private void Call(MethodInfo method)
    {
        var parameters = method.GetParameters();
        var callback = parameters.FirstOrDefault(static parameter => parameter.ParameterType.IsAssignableTo(typeof(Delegate)));
        var arguments = parameters.Where(parameter => parameter != callback).Select(CreateArgument).ToArray();
        if (method.Name == "PurchaseStoreProduct" && random.Next(2) == 0)
            MakePriceRight(arguments);

        var replyType = callback?.ParameterType.GetGenericArguments()[0] ?? method.ReturnType;
        if (replyType == typeof(void))
            Ada.User.NetworkRPC(method.Name, arguments);
        else
            GetType()
                .GetMethod(nameof(CallWithReply), BindingFlags.Instance | BindingFlags.NonPublic)!
                .MakeGenericMethod(replyType)
                .Invoke(this, [method.Name, arguments]);
    }

    private void CallWithReply<T>(string name, object[] arguments)
    {
        openCalls++;
        Ada.User.NetworkRPCWithReply<T>(name, arguments)
            .HandleReply(reply =>
            {
                openCalls--;
                if (Book(name, arguments, reply))
                    successes[name] = successes.GetValueOrDefault(name) + 1;
            });
    }

    /// <summary>Enters a reply in the accounts. Returns whether it reported a transaction.</summary>
    private bool Book(string name, object[] arguments, object? reply)
    {
        switch (name, arguments, reply)
        {
            case ("PurchaseStoreProduct", [string productId, string currency, int price, int quantity], PurchaseStoreProductResult.Success):
                quantity.ShouldBePositive();
                Add(currency, -(long)price * quantity);
                foreach (var (payout, count) in store.Products[productId].GetItems())
                    Receive(payout, (long)count * quantity);
                return true;
            case ("CraftCard", [int cardId], true):
                Add(Dust, -CardFragmentConverters.Instance.GetCraftingCost(CardsAsset.FindCard(cardId)!));
                Receive(CardsAsset.FindCard(cardId), 1);
                return true;
            case ("UnlockRarityUnlockAsset", [RarityUnlockAsset cosmetic], UnlockRarityUnlockAssetReply.OK):
                Add(Dust, -RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(cosmetic)!.craftingCurrencyCost);
                Receive(cosmetic, 1);
                return true;
            case ("OpenPayout", [CurrencyAsset currency], List<Reward> { Count: > 0 } rewards):
                Add(currency.PayoutId, -1);
                foreach (var reward in rewards)
                    Receive(
                        reward.overflowRewardType ?? reward.rewardType,
                        reward.overflowRewardType is null ? reward.quantity : reward.overflowQuantity
                    );
                return true;
            default:
                return false;
        }
    }

    private void Receive(IDataAsset? asset, long quantity)
    {
        if (asset is CardAsset card)
            copies[card.id] = copies.GetValueOrDefault(card.id) + 1;
        else if (asset is UnlockAsset unlock)
            unlocks.Add(unlock.PayoutId);
        else
            Add(asset!.Name, quantity);
    }

    private void Add(string currency, long amount) => credit[currency] = credit.GetValueOrDefault(currency) + amount;

    private object CreateArgument(ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        if (type.IsAssignableTo(typeof(IDataAsset)))
            return CreateAsset(type);
        if (type.IsEnum)
            return Enum.ToObject(type, random.Next(-1, 14));
        return parameter.Name switch
        {
            "cardId" when random.Next(4) > 0 => Pick(CardsAsset.Instance.AllCards).id,
            "productId" when random.Next(4) > 0 => Pick([.. store.Products.Keys]),
            "currencyId" when random.Next(4) > 0 => Pick([.. PayoutCatalog.Instance]).PayoutId,
            _ when type == typeof(int) => Pick(Numbers),
            _ when type == typeof(ulong) => (ulong)random.NextInt64(),
            _ when type == typeof(bool) => random.Next(2) == 0,
            _ when type == typeof(string) => CreateText(),
            _ when type == typeof(string[]) => random.GetItems(OddTexts, random.Next(3)),
            _ when type == typeof(UserDeck) => CreateDeck(),
            _ when type == typeof(NotificationRecipient) => new NotificationRecipient(
                (NotificationClientPlatform)Pick(Numbers),
                CreateText()
            ),
            _ => throw new NotSupportedException($"Teach this test to create a {type}"),
        };
    }

    /// <summary>An asset is sent as a number, so the server can be handed none, or one of any other kind.</summary>
    private object CreateAsset(Type expected)
    {
        // Opening a plain currency spends it without a trace in the reply, which these accounts could not follow.
        var payouts = PayoutCatalog.Instance.Where(static payout => payout.GetType() != typeof(CurrencyAsset)).ToArray();
        return random.Next(8) switch
        {
            0 => 0,
            1 => Pick(CardsAsset.Instance.AllCards),
            2 => Pick(payouts),
            _ => Pick([.. payouts.Where(expected.IsInstanceOfType)]),
        };
    }

    private UserDeck CreateDeck()
    {
        var numbers = Enumerable
            .Range(0, Pick([0, 1, 5, 15, 200]))
            .Select(index => Pick(CardsAsset.Instance.AllCards).id | (index == 0 ? 0 : random.Next(4) << 30));
        return new UserDeck(CreateText(), CreateText(), Convert.ToBase64String([.. numbers.SelectMany(BitConverter.GetBytes)]));
    }

    private void MakePriceRight(object[] arguments)
    {
        if (!store.Products.TryGetValue((string)arguments[0], out var product))
            return;
        var currency = Pick([.. product.GetCurrencies()]);
        product.TryGetCurrentPrice(currency, Cluster.UtcNow.UtcDateTime, out var price);
        arguments[1] = currency.PayoutId;
        arguments[2] = price;
    }

    private string CreateText() => random.Next(2) == 0 ? Pick(OddTexts) : $"text {random.Next(1000)}";

    private T Pick<T>(IReadOnlyList<T> items) => items[random.Next(items.Count)];
}
