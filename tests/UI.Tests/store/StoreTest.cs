using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>A player at the main menu, whose server's store a test can edit.</summary>
public abstract class StoreTest : IDisposable
{
    protected const string Coins = "basiccurrency";
    protected const string Shards = "premiumcurrency";

    private readonly JObject config;

    protected StoreTest()
    {
        Shell = new TestShell(configureServer: PlayerProgressExt.OmitGoals).StartAtMainMenu();
        var file = Path.Combine(Application.FindContent(), "Server", "ChangeInProduction", StoreConfigManager.FileName);
        config = (JObject)Json.ParseObject(File.ReadAllText(file))["config"]!;
    }

    protected TestShell Shell { get; }

    protected TestGameClient Player => Shell.Player;

    public void Dispose()
    {
        Shell.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Edits the server's products. The client learns of it with the next steps.</summary>
    protected void EditProducts(Action<JObject> edit)
    {
        edit((JObject)config["products"]!);
        Shell.Server.Do(() => StoreConfigManager.Instance.Config = StoreConfig.FromJson(config));
    }

    /// <summary>Sets one member of a product to a JSON value.</summary>
    protected void EditProduct(string productId, string member, string json) =>
        EditProducts(products => products[productId]![member] = Json.ParseObject($$"""{ "value": {{json}} }""")["value"]);

    protected ClientStoreUI OpenStore()
    {
        Shell.Press("Store");
        return Shell.WaitFor<ClientStoreUI>();
    }

    protected void OpenProduct(string productId)
    {
        Shell.Wait(0.1);
        ClientBuyStoreProductUI.TryOpen(productId).ShouldBeTrue();
        Shell.WaitFor<ClientBuyStoreProductUI>();
    }

    /// <summary>The tile of a product or directory, or null if the store shows none.</summary>
    protected SceneObject? FindTile(string id) =>
        Shell.UI.GetScreen<ClientStoreUI>()!.Object.GetAllInChildren<Button>().Find(button => button.Object.Name == id)?.Object;

    protected void Spend(string currencyId, int amount) =>
        Player.DoOnServer<InventoryServer>(inventory =>
            inventory.TrySpend((CurrencyAsset)PayoutCatalog.Instance[currencyId], amount).ShouldBeTrue()
        );
}
