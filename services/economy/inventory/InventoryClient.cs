using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>Mirrors <see cref="InventoryServer"/>.</summary>
[NetworkSyncId("Inventory")]
public sealed class InventoryClient : NetworkBehaviour
{
    private readonly InAppCurrenciesClient _currencies = new();
    private readonly SyncUnlocks _unlocks = new(isServer: false);

    /// <summary>Raised when a balance changes, but not for the balances that arrive with the login.</summary>
    public event Action<CurrencyAsset, InAppCurrencyClient>? OnCurrencyChanged;

    /// <summary>Raised with an unlock and whether the player now owns it.</summary>
    public event Action<UnlockAsset, bool>? OnUnlockChanged;

    public bool TryGetInAppCurrency(CurrencyAsset payout, [NotNullWhen(true)] out InAppCurrencyClient? inAppCurrency) =>
        _currencies.TryGetValue(payout.PayoutId, out inAppCurrency);

    /// <summary>The balance of a currency, or 0 without a wallet.</summary>
    public int GetCredit(CurrencyAsset currency) => TryGetInAppCurrency(currency, out var wallet) ? wallet.Credit : 0;

    public bool IsUnlocked(UnlockAsset payout) => _unlocks.Contains(payout.PayoutId);

    /// <summary>The sum over all currencies of one kind, such as all unopened packs.</summary>
    public int GetTotalCreditForCurrencyType<T>()
        where T : CurrencyAsset =>
        int.CreateSaturating(PayoutCatalog.Instance.GetAssetsOfType<T>().Sum(currency => (long)GetCredit(currency)));

    protected override void OnCreated()
    {
        _currencies.OnEntryModified += HandleWalletModified;
        _unlocks.OnEntryAdded += payoutId => HandleUnlockChanged(payoutId, isOwned: true);
        _unlocks.OnEntryRemoved += payoutId => HandleUnlockChanged(payoutId, isOwned: false);
    }

    private void HandleWalletModified(string payoutId, InAppCurrencyClient wallet)
    {
        if (PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out CurrencyAsset? currency))
            Logger.Raise(OnCurrencyChanged, currency, wallet);
    }

    private void HandleUnlockChanged(string payoutId, bool isOwned)
    {
        if (PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out UnlockAsset? unlock))
            Logger.Raise(OnUnlockChanged, unlock, isOwned);
    }
}
