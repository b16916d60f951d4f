using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>
/// Base of tests with one server and one player, Ada, who has a <see cref="Ledger"/>. Every test also searches the logs for keys.
/// </summary>
public abstract class SessionTest : IDisposable
{
    protected SessionTest(bool usesBackend)
    {
        Cluster.Web.Filter = Secrets.Collect;
        if (usesBackend)
            SecretWatch.LogEverything(Cluster.StartBackend().World);
        Server = StartServer();
        Ada = StartClient(Server);
    }

    protected TestCluster Cluster { get; } = new();

    protected SecretWatch Secrets { get; } = new();

    protected TestServer Server { get; }

    protected TestGameClient Ada { get; }

    protected ProfileId AdaId => ProfileId.ForUser(Ada.CreateLoginMessage().DeviceId);

    protected SessionTable Sessions => Server.Get(static () => SessionTable.Instance);

    protected LoginHandler Handler => Server.Get(static () => (LoginHandler)NetworkServer.Instance.netLoginHandler!);

    /// <summary>The profile locks and block locks that are held, by the count of whoever grants them.</summary>
    protected int HeldLocks =>
        Cluster.Backend is { } backend
            ? backend.Get(() => backend.Backend.Get<LockBackend>().Locks.Count)
            : ((MockLockService)Server.Services.LockService!).TotalLocks + ((MemoryLockTable)Store.ProfileBlockLocks).Count;

    private TestProcess StoreProcess => (TestProcess?)Cluster.Backend ?? Server;

    private DocStoreProfileService Store => StoreProcess.Get(static () => (DocStoreProfileService)NetworkServices.Instance.ProfileService!);

    public void Dispose()
    {
        Cluster.Dispose();
        Secrets.FindLeaks(Cluster.LogLines).ShouldBeEmpty();
        GC.SuppressFinalize(this);
    }

    protected TestServer StartServer() =>
        Cluster.StartServer(static world =>
        {
            Ledger.AddToServer(world);
            SecretWatch.LogEverything(world);
        });

    protected TestGameClient StartClient(TestServer server)
    {
        var client = Cluster.StartClient(
            server,
            static world =>
            {
                Ledger.AddToClient(world);
                SecretWatch.LogEverything(world);
            }
        );
        Secrets.Add(client.CreateLoginMessage().DeviceKey);
        return client;
    }

    /// <summary>Reads one of Ada's blocks straight from the store.</summary>
    protected LockAndLoadBlockResult ReadStored(string blockId)
    {
        var id = AdaId;
        var request = new LockAndLoadBlockRequest(id, blockId, lockForWrite: false, writeLockRequired: false);
        return StoreProcess.Call<LockAndLoadBlockResult>(done =>
            Store.LockAndLoadProfiles([request], (_, results, _) => done(results![id.group!][id][blockId]))
        );
    }

    /// <summary>The count in one of Ada's stored ledger blocks, or null if the block was never saved.</summary>
    protected int? StoredCount(string blockId = "Ledger") =>
        ReadStored(blockId).blockData is { } data ? (int)JObject.Parse(data)["count"]! : null;

    protected void WriteStored(string blockId, int version, string data)
    {
        var id = AdaId;
        StoreProcess.Do(() =>
        {
            var key = Store.ProfileBlockLocks.TryAcquire(id.BlockKey(blockId));
            Store.SaveAndUnlockProfiles([new(id) { [blockId] = new(blockId, key, version, data, unlock: true, save: true) }], null);
        });
    }

    /// <summary>Fills the disk of the profile store, or frees it. While it is full, only a profile that grows fails to save.</summary>
    protected void SetDiskFull(bool isFull)
    {
        Server.World.Get<Ledger>().EntryCount = 5000;
        StoreProcess.Do(() =>
        {
            DocStoreProfileService.TryGetProfileDb(out var db);
            db!.SimulateFullDisk(isFull);
        });
    }

    protected void SetCount(int count) => Ada.DoOnServer<LedgerServer>(ledger => ledger.Count = count);

    protected void SaveCount(int count)
    {
        SetCount(count);
        Ada.DoOnServer<SessionComponent>(static session => session.RequestSave());
    }

    /// <summary>Drops Ada's connection, and steps until the server has noticed.</summary>
    protected void Disconnect()
    {
        var entity = Ada.ServerHalf<NetworkEntity>();
        Ada.Do<OnlineUserClient>(static user => user.Logout());
        Cluster.StepUntil(() => entity.IsDestroyed);
    }

    protected void ShouldHoldNothing()
    {
        Cluster.StepUntil(() => Sessions.IsIdle);
        Cluster.Step(frames: 5);
        HeldLocks.ShouldBe(0);
        Server.Get(static () => LockManager.Instance.TotalLocks).ShouldBe(0);
    }
}
