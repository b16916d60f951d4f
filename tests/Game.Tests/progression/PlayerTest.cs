/// <summary>The base of tests with one logged-in player on a server with mocks.</summary>
public abstract class PlayerTest : IDisposable
{
    protected const string Coins = "basiccurrency";
    protected const string Shards = "premiumcurrency";
    protected const string Dust = "craftingcurrency";

    protected PlayerTest(Action<World>? configureServer = null)
    {
        Server = Cluster.StartServer(configureServer);
        Ada = Cluster.StartPlayer(Server, "Ada");
    }

    protected TestCluster Cluster { get; } = new();

    protected TestServer Server { get; }

    protected TestGameClient Ada { get; }

    public void Dispose()
    {
        Cluster.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The first collectable card that passes a test, as the client knows it.</summary>
    protected CardAsset FindCard(Func<CardAsset, bool> test) =>
        Ada.Get(() => CardsAsset.Instance.AllCards.Where(CardAssetExt.IsCollectable).First(test));

    /// <summary>Lets the pending save finish, kills the server, starts it again and logs in.</summary>
    protected void CrashAndLogIn()
    {
        Cluster.Advance(seconds: 1);
        Server.Kill();
        Server.Start();
        Cluster.StepUntil(() => !Ada.Client.IsLoggedIn);
        Ada.LogIn();
    }
}
