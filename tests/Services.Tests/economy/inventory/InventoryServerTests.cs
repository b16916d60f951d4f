/// <summary>
/// Loads a saved inventory that knows one currency and checks that the import adds a wallet for
/// each other currency in the catalog, starting at 0, while the saved wallet keeps its credit of
/// 70.
/// </summary>
public sealed class InventoryServerTests : StorageTest
{
    [Fact]
    public void AnUpdateGivesAPlayerWalletsForItsNewCurrencies()
    {
        const string Stored = """{ "currencyValues": [{ "k": "basiccurrency", "v": { "_hardCredit": 0, "_softCredit": 70 } }] }""";
        var inventory = new InventoryServer();

        inventory.ImportState(new SimpleJsonReader(Stored));

        // Without a wallet, a player would lose every reward in that currency.
        foreach (var currency in PayoutCatalog.Instance.GetAssetsOfType<CurrencyAsset>())
        {
            inventory.TryGetInAppCurrency(currency, out var wallet).ShouldBeTrue();
            wallet.Credit.ShouldBe(currency.PayoutId == "basiccurrency" ? 70 : 0);
        }
    }
}
