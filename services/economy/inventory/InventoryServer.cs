using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>A player's wallets and unlocks. Every change is saved. Its client half is <see cref="InventoryClient"/>.</summary>
[ProfileBlock("Inventory", 1)]
[NetworkSyncId("Inventory")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed class InventoryServer : NetworkBehaviour, ProfileContainer
{
    private readonly InAppCurrenciesServer _currencies = new();
    private readonly SyncUnlocks _unlocks = new(isServer: true);

    [AutoWired]
    private readonly NewItemTrackerServer newItemTracker = null!;

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    /// <summary>Raised when the player gets an unlock that they did not own.</summary>
    public event Action<UnlockAsset>? OnUnlocked;

    /// <summary>The owned unlocks. Stored ids that the catalog no longer has are skipped.</summary>
    public IEnumerable<UnlockAsset> AllUnlocks
    {
        get
        {
            // A copy, because a handler that walks the unlocks may pay another one.
            foreach (var payoutId in _unlocks.ToArray())
            {
                if (PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out UnlockAsset? unlock))
                    yield return unlock;
            }
        }
    }

    public bool TryGetInAppCurrency(CurrencyAsset payoutAsset, [NotNullWhen(true)] out InAppCurrencyServer? inAppCurrency) =>
        _currencies.TryGetValue(payoutAsset.PayoutId, out inAppCurrency);

    public bool HasUnlocked(UnlockAsset payoutAsset) => _unlocks.Contains(payoutAsset.PayoutId);

    /// <summary>
    /// Pays any reward: a currency as soft credit, an unlock once, whatever the quantity. Returns false if the payout is
    /// neither, or is a currency without a wallet.
    /// </summary>
    public bool Grant(PayoutAsset? payout, int quantity = 1)
    {
        switch (payout)
        {
            case CurrencyAsset currency when TryGetInAppCurrency(currency, out var wallet):
                wallet.AddSoftCurrency(quantity);
                return true;
            case UnlockAsset unlock:
                Unlock(unlock);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Returns false and changes nothing if the player cannot pay the amount.</summary>
    public bool TrySpend(CurrencyAsset currency, int amount) =>
        TryGetInAppCurrency(currency, out var wallet) && wallet.TrySpendCurrency(amount);

    /// <summary>Does nothing if the player owns it already.</summary>
    public void Unlock(UnlockAsset payoutAsset)
    {
        if (HasUnlocked(payoutAsset))
            return;
        _unlocks.Add(payoutAsset.PayoutId);
        sessionComponent.RequestSave();
        Logger.Raise(OnUnlocked, payoutAsset);
        if (payoutAsset.UnseenItemKey is { } path)
            newItemTracker.SetItemAsNew(path);
    }

    /// <summary>For development. No client can call it.</summary>
    [Button("Unlock All Unlockables")]
    public void UnlockAllUnlockables()
    {
        foreach (var unlock in PayoutCatalog.Instance.GetAssetsOfType<UnlockAsset>())
            Unlock(unlock);
    }

    public void ImportState(SimpleJsonReader? reader)
    {
        if (reader?.HasProperty("currencyValues") == true)
            reader.GetPropertyAsDictionary("currencyValues", _currencies);
        if (reader?.HasProperty("unlocks") == true)
            reader.GetPropertyAsCollection("unlocks", _unlocks);

        foreach (var currency in PayoutCatalog.Instance.GetAssetsOfType<CurrencyAsset>())
        {
            if (!_currencies.ContainsKey(currency.PayoutId))
                _currencies.Add(currency.PayoutId, new InAppCurrencyServer());
        }

        foreach (var (payoutId, wallet) in _currencies)
        {
            wallet.OnModified += () =>
            {
                _currencies.DirtyValue(payoutId);
                sessionComponent.RequestSave();
            };
        }
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        writer.AddPropertyDictionary("currencyValues", _currencies);
        writer.AddProperty("unlocks", _unlocks);
    }
}
