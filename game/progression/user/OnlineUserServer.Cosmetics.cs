using Tarvel.Infrastructure;

/// <content>The player's avatar, playmat, card back and stamps. A choice that the player does not own is ignored.</content>
public sealed partial class OnlineUserServer
{
    private readonly SyncRef<AvatarIcon> avatar = new();
    private readonly SyncRef<Playmat> playmat = new();
    private readonly SyncRef<CardBack> cardBack = new();

    /// <summary>By slot.</summary>
    private readonly SyncDictionary<int, Stamp> stamps = new(true);

    public AvatarIcon Avatar => avatar.Value!;

    public Playmat Playmat
    {
        get => playmat.Value!;
        set => Choose(playmat, value);
    }

    public CardBack CardBack
    {
        get => cardBack.Value!;
        set => Choose(cardBack, value);
    }

    [NetworkRPC]
    public void SetAvatar(AvatarIcon? newAvatar)
    {
        if (newAvatar?.IsAvailableIn(inventory) != true)
            return;
        Choose(avatar, newAvatar);
        PublishAvatar();
    }

    [NetworkRPC]
    public void SetPlaymat(Playmat? newPlaymat)
    {
        if (newPlaymat?.IsAvailableIn(inventory) == true)
            Playmat = newPlaymat;
    }

    [NetworkRPC]
    public void SetCardBack(CardBack? newCardBack)
    {
        if (newCardBack?.IsAvailableIn(inventory) == true)
            CardBack = newCardBack;
    }

    [NetworkRPC]
    public void SetStamp(int slot, Stamp? stamp)
    {
        if (slot < 0 || slot >= config.maximumStamps || stamp?.IsAvailableIn(inventory) != true)
            return;
        stamps[slot] = stamp;
        sessionComponent.RequestSave();
    }

    /// <summary>Buys a cosmetic with crafting currency.</summary>
    [NetworkRPC]
    public UnlockRarityUnlockAssetReply UnlockRarityUnlockAsset(RarityUnlockAsset? asset)
    {
        if (asset is null)
            return UnlockRarityUnlockAssetReply.INTERNAL_ERROR;
        if (inventory.HasUnlocked(asset))
            return UnlockRarityUnlockAssetReply.ALREADY_UNLOCKED;
        if (!asset.unlockableWithCraftingCurrency)
            return UnlockRarityUnlockAssetReply.NOT_UNLOCKABLE;
        if (asset.IsAlwaysAvailable)
            return UnlockRarityUnlockAssetReply.ALWAYS_AVAILABLE;

        var cost = RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(asset);
        if (cost is null || !inventory.TryGetInAppCurrency(config.craftingCurrency, out var wallet))
            return UnlockRarityUnlockAssetReply.INTERNAL_ERROR;
        if (!wallet.TrySpendCurrency(cost.craftingCurrencyCost))
            return UnlockRarityUnlockAssetReply.INSUFFICIENT_CURRENCY;
        inventory.Grant(asset);
        return UnlockRarityUnlockAssetReply.OK;
    }

    private static T FindOrDefault<T>(string? payoutId, Func<T, bool> isDefault)
        where T : RarityUnlockAsset
    {
        var catalog = PayoutCatalog.Instance;
        return catalog.TryGetPayoutAsset(payoutId, out T? stored) ? stored : catalog.GetAssetsOfType<T>().First(isDefault);
    }

    private void ImportCosmetics(SimpleJsonReader? reader)
    {
        avatar.Value = FindOrDefault<AvatarIcon>(ReadId("avatarPayoutId"), static asset => asset.defaultAvatar);
        playmat.Value = FindOrDefault<Playmat>(ReadId("playmatPayoutId"), static asset => asset.defaultPlaymat);
        cardBack.Value = FindOrDefault<CardBack>(ReadId("cardBackPayoutId"), static asset => asset.defaultCardBack);
        for (var slot = 0; slot < ProgressionConfig.Instance.maximumStamps; slot++)
        {
            if (PayoutCatalog.Instance.TryGetPayoutAsset(reader?.GetPropertyOrDefault<string?>(GetStampKey(slot)), out Stamp? stamp))
                stamps[slot] = stamp;
        }

        string? ReadId(string key) => reader?.GetProperty<string?>(key);
    }

    private static string GetStampKey(int slot) => $"stamp{slot}PayoutId";

    private void ExportStamps(SimpleJsonWriter writer)
    {
        foreach (var (slot, stamp) in stamps)
            writer.AddProperty(GetStampKey(slot), stamp.PayoutId);
    }

    private void Choose<T>(SyncRef<T> selection, T cosmetic)
        where T : RarityUnlockAsset
    {
        selection.Value = cosmetic;
        sessionComponent.RequestSave();
    }

    private void PublishAvatar() => presence.SetProperty(PresenceKeys.AvatarIcon, Avatar.PayoutId);
}
