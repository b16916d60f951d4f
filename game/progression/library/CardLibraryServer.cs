using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>The cards that a player owns. Its client half is <see cref="CardLibraryClient"/>.</summary>
[ProfileBlock("CardLibrary", 2, 1)]
[NetworkSyncId("CardLibrary")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed partial class CardLibraryServer : NetworkBehaviour, ProfileContainer, CardLibrary
{
    private readonly ProgressionConfig config = ProgressionConfig.Instance;
    private readonly CardArchetypeSyncDictionary cardsById = new(isServer: true, ProgressionConfig.Instance.cardCurve);

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    [AutoWired]
    private readonly InventoryServer inventory = null!;

    [AutoWired]
    private readonly NewItemTrackerServer newItemTracker = null!;

    [AutoWired]
    private readonly AchievementComponentServer? achievementTracker = null;

    public IEnumerable<CardLibraryArcheType> OwnedCardTypes => cardsById.Values;

    [UpversionTrigger(1, 2)]
    public static JContainer Upversion1To2(JContainer data) => new JObject { ["cardsById"] = data };

    public bool TryGetCard(int cardId, [NotNullWhen(true)] out CardLibraryArcheType? card) => cardsById.TryGetValue(cardId, out card);

    public bool OwnsCard(int cardId) => GetNumCopies(cardId) > 0;

    public uint GetNumCopies(int cardId) => cardsById.GetNumCopies(cardId);

    /// <summary>Printed copies do not count against the limit.</summary>
    public bool CanAddDigitalCopy(CardAsset card) =>
        !TryGetCard(card.id, out var entry) || entry.numDigitalCopies < card.type.GetMaxValidDigitalCopies();

    /// <summary>Grants one copy. Beyond the copy limit it pays crafting currency instead, and returns that payment.</summary>
    public (CurrencyAsset Currency, int Amount)? AddDigitalCopy(CardAsset card)
    {
        if (!CanAddDigitalCopy(card))
        {
            var recycleValue = CardFragmentConverters.Instance.GetRecycleValue(card);
            return inventory.Grant(config.craftingCurrency, recycleValue) ? (config.craftingCurrency, recycleValue) : null;
        }

        var entry = GetOrCreateEntry(card.id);
        entry.numDigitalCopies = Math.Min(entry.numDigitalCopies + 1, (uint)card.type.GetMaxValidDigitalCopies());
        StoreEntry(entry);
        return null;
    }

    public void AddDigitalCopy(int cardId)
    {
        if (CardsAsset.FindCard(cardId) is { } card)
            AddDigitalCopy(card);
        else
            Logger.LogError($"Tried to add digital copy of unsupported card {cardId}");
    }

    [NetworkRPC]
    public void CraftCard(int cardId, Action<bool> onResult)
    {
        if (CardsAsset.FindCard(cardId) is not { } card)
        {
            ClientLogger?.LogError($"Tried to craft digital copy of unsupported card {cardId}");
            onResult(false);
            return;
        }

        var cost = CardFragmentConverters.Instance.GetCraftingCost(card);
        var canCraft = card.HasCopyLimit() && cost != CardFragmentConverters.NotCraftable && CanAddDigitalCopy(card);
        if (!canCraft || !inventory.TrySpend(config.craftingCurrency, cost))
        {
            onResult(false);
            return;
        }
        AddDigitalCopy(card);
        AfterNextSync(onResult, true);
    }

    public void ImportState(SimpleJsonReader? reader) =>
        reader?.ProcessPropertyAsCollection(
            "cardsById",
            pair => cardsById[pair.GetProperty<int>("k")] = pair.GetProperty<CardLibraryArcheType>("v")
        );

    public void ExportState(SimpleJsonWriter writer) => writer.AddPropertyDictionary("cardsById", cardsById);

    private static string[] GetNewItemPath(int cardId) => ["collections", "cards", cardId.ToString(CultureInfo.InvariantCulture)];

    private CardLibraryArcheType GetOrCreateEntry(int cardId)
    {
        if (TryGetCard(cardId, out var entry))
            return entry;
        newItemTracker.SetItemAsNew(GetNewItemPath(cardId));
        return new CardLibraryArcheType { cardArchetypeId = cardId };
    }

    /// <summary>Sends and saves an entry that has gained a copy.</summary>
    private void StoreEntry(CardLibraryArcheType entry)
    {
        cardsById[entry.cardArchetypeId] = entry;
        sessionComponent.RequestSave();
        if (entry.NumCopies == 1)
            achievementTracker?.UpdateAchievementProgress(this);
    }
}
