public sealed class ServerTests : IDisposable
{
    [NetworkSyncId("Diary")]
    private sealed class Diary(bool isServer) : NetworkBehaviour
    {
        public SyncArrayString Pages { get; } = new(isServer);

        public SyncDictionary<int, string> Notes { get; } = new(isServer);

        public NetworkEntity? Named { get; private set; }

        public void Name(NetworkEntity entity) => NetworkRPC("Remember", entity);

        [NetworkRPC]
        public void Remember(NetworkEntity entity) => Named = entity;
    }

    private readonly TestNetwork network = new(() => [new Diary(isServer: true)], () => [new Diary(isServer: false)]);

    public void Dispose() => network.Dispose();

    [Fact]
    public void APlayerWhoseMachineDiesVanishesForTheOthers()
    {
        var (ada, ben) = (network.Join(), network.Join());
        network.Step();
        ben.See<Diary>(ada).ShouldNotBeNull();
        network.Wire.SetSilent(ada.Client.SocketId, isSilent: true);
        network.Step(frames: 30, seconds: 0.1);
        ben.Client.GetNetworkEntitiesOfType<Diary>().ShouldBeEmpty();
        ben.Client.IsConnected.ShouldBeTrue();
        ada.Client.IsConnected.ShouldBeFalse();
        network.Server.NumConnections.ShouldBe(1);
    }

    /// <summary>The server learns that a machine has died while it runs a frame, and handles that in the next.</summary>
    [Fact]
    public void AConnectionThatHasJustEndedDoesNotKeepMessagesFromTheOthers()
    {
        // In this order, a lost player comes before another one wherever the server begins.
        var players = Enumerable.Range(0, 4).Select(_ => network.Join()).ToArray();
        TestClient[] lost = [players[0], players[2]];
        TestClient[] others = [players[1], players[3]];
        using var _ = network.World.Enter();
        network.Server.Run(LoseAndCallPlayers());
        network.Step();

        foreach (var player in others)
            player.Get<Diary>().Named.ShouldNotBeNull();
        network.Server.NumConnections.ShouldBe(players.Length);
        network.Step();
        network.Server.NumConnections.ShouldBe(others.Length);

        IEnumerator<Wait?> LoseAndCallPlayers()
        {
            yield return null;
            foreach (var player in lost)
                network.Wire.SetSilent(player.Client.SocketId, isSilent: true);
            network.Wire.Step(seconds: 10);
            foreach (var player in players)
                player.DoOnServer<Diary>(static diary => diary.Name(diary.NetworkEntity));
        }
    }

    [Fact]
    public void AShortSilenceCostsNothing()
    {
        var ada = network.Join();
        network.Wire.SetSilent(ada.Client.SocketId, isSilent: true);
        ada.DoOnServer<Diary>(diary => diary.Pages.Add("unheard"));
        network.Step(frames: 10, seconds: 0.1);
        ada.Get<Diary>().Pages.ShouldBeEmpty();
        network.Wire.SetSilent(ada.Client.SocketId, isSilent: false);
        network.Step(2);
        ada.Get<Diary>().Pages.ShouldBe(["unheard"]);
    }

    [Fact]
    public void AClientThatDoesNotKeepUpIsDroppedAlone()
    {
        var (ada, ben) = (network.Join(), network.Join());
        ada.DoOnServer<Diary>(diary =>
        {
            for (var i = 0; i < 20; i++)
                diary.Name(diary.NetworkEntity);
        });
        network.Step(2);
        ada.Client.IsConnected.ShouldBeFalse();
        ben.Client.IsConnected.ShouldBeTrue();
        ben.Client.GetNetworkEntitiesOfType<Diary>().ShouldBeEmpty();
    }

    [Fact]
    public void ManyClientsCanJoinAndLeaveInOneFrame()
    {
        var ada = network.Join();
        var strangers = Enumerable
            .Range(0, 40)
            .Select(_ => network.Wire.AddHost(network.Server.NetworkConfig, maxConnections: 1))
            .ToArray();
        foreach (var stranger in strangers)
            network.Wire.Connect(stranger, "", TestNetwork.Port, null, out _);
        network.Step();
        ada.Client.GetNetworkEntitiesOfType<Diary>().Count().ShouldBe(strangers.Length);
        foreach (var stranger in strangers)
            network.Wire.RemoveHost(stranger);
        network.Step();
        ada.Client.GetNetworkEntitiesOfType<Diary>().ShouldBeEmpty();
        ada.Client.IsConnected.ShouldBeTrue();
    }

    [Fact]
    public void NothingIsKeptOfAConnectionThatTheServerCloses()
    {
        var (ada, ben) = (network.Join(), network.Join());
        using var _ = network.World.Enter();
        ada.Do<Diary>(static diary => diary.Name(diary.NetworkEntity));
        network.Step();
        ada.OnServer.Disconnect(DisconnectReason.DISCONNECT_ALL);
        network.Step(2);
        network.Errors.ShouldBeEmpty();
        ben.Client.IsConnected.ShouldBeTrue();
        NetworkEventReceiver.Instance.CountConnections(network.Server.SocketId).ShouldBe(1);
    }

    // One message holds 131,072 bytes, and one list counts 32,767 changes.
    [Fact]
    public void StatesAndChangesOfAnySizeArrive()
    {
        var ada = network.Join();
        var page = new string('x', 3000);
        ada.DoOnServer<Diary>(diary =>
        {
            for (var i = 0; i < 100; i++)
                diary.Pages.Add(page + i);
            for (var i = 0; i < 40_000; i++)
                diary.Notes[i % 35_000] = $"{i}";
        });
        network.Step();
        Compare(ada.Get<Diary>(), ada.GetOnServer<Diary>());

        var ben = network.Join();
        network.Step();
        Compare(ben.See<Diary>(ada), ada.GetOnServer<Diary>());
        network.Errors.ShouldBeEmpty();

        static void Compare(Diary mirror, Diary original)
        {
            mirror.Pages.ShouldBe(original.Pages);
            mirror.Notes.Count.ShouldBe(35_000);
            mirror.Notes.ShouldAllBe(note => original.Notes[note.Key] == note.Value);
        }
    }

    private sealed class Boulder : NetworkSerialisable
    {
        public void Serialise(NetworkWriter writer)
        {
            for (var i = 0; i < 5; i++)
                writer.Write(new string('x', 30_000));
        }

        public void Deserialise(NetworkReader reader) { }
    }

    [NetworkSyncTarget(NetworkSyncTarget.Owner)]
    private sealed class Quarry : NetworkBehaviour
    {
        public SyncRef<Boulder> Boulder { get; } = new();
    }

    [Fact]
    public void AChangeTooLargeForAMessageEndsOnlyItsConnection()
    {
        using var quarry = new TestNetwork(() => [new Quarry()], () => [new Quarry()]);
        var (ada, ben) = (quarry.Join(), quarry.Join());
        ada.DoOnServer<Quarry>(it => it.Boulder.Value = new Boulder());
        quarry.Step(2);
        quarry.Errors.ShouldHaveSingleItem().ShouldContain("is too large");
        ada.Client.IsConnected.ShouldBeFalse();
        ben.Client.IsConnected.ShouldBeTrue();
    }

    [Fact]
    public void AClientReconnectsAfterAnUnknownState()
    {
        using var older = new TestNetwork(() => [new Diary(isServer: true), new Quarry()], () => [new Diary(isServer: false)]);
        var ada = older.Join();
        ada.Get<Diary>().ShouldNotBeNull(); // a player with half its state can still do something
        ada.Client.IsConnected.ShouldBeTrue();
        ada.DoOnServer<Quarry>(quarry => quarry.IsManualStateDirty = true);
        older.Step(2);
        ada.Client.IsConnected.ShouldBeFalse();
        older.Errors.ShouldAllBe(error => error.Contains("Failed to find client NetworkBehaviour"));
    }

    [Fact]
    public void UnobservedChangesDoNotPileUp()
    {
        using var _ = network.World.Enter();
        var entity = network.Server.NetworkSpawn(
            network.World.Add(
                new SceneObject("Alone")
                {
                    Components = [new NetworkEntity(), new NetworkVisibleToOne { toWhom = new NetworkEntity() }, new Diary(isServer: true)],
                }
            )
        )!;
        var diary = entity.Object.Get<Diary>()!;
        for (var frame = 0; frame < 10; frame++)
        {
            for (var i = 0; i < 10_000; i++)
                diary.Notes[0] = "again";
            network.Step();
            diary.Notes.CountRecords(isInitial: false).ShouldBeLessThanOrEqualTo(30_000);
        }
        diary.Notes.CountRecords(isInitial: true).ShouldBe(1);
    }

    [Fact]
    public void ServerEntitiesAreSpawnedReferencedAndDestroyed()
    {
        var ada = network.Join();
        ada.Client.RegisterPrefab(Lamp());
        using var _ = network.World.Enter();
        var lamp = network.Server.NetworkSpawnFromPrefab(Lamp(), entity => entity.Object.Get<Diary>()!.Pages.Add("lit"))!;
        ada.DoOnServer<Diary>(diary => diary.Name(lamp));
        network.Step();
        var copy = ada.Get<Diary>().Named;
        copy.ShouldNotBeNull().Object.Get<Diary>()!.Pages.ShouldBe(["lit"]);
        network.Server.NetworkDestroy(lamp.Object);
        network.Step();
        (copy == null).ShouldBeTrue();
        network.Server.NetEntities.Count.ShouldBe(1);

        static Template Lamp() =>
            new("Lamp", () => new() { Components = [new NetworkEntity { networkTypeId = "Lamp" }, new Diary(isServer: true)] });
    }

    [Fact]
    public void ServerEntitiesExistBeforeTheServerListens()
    {
        using var world = new World();
        world.Get<NetworkTransport>().Wire = new MemoryTransport();
        var sun = new Template("Sun", () => new() { Components = [new NetworkEntity()] });
        var moon = new Template("Moon", () => new() { Components = [new NetworkEntity()] });
        var server = world.AddServer(() => [], TestNetwork.Port);
        server.Object.Add(new NetworkServerAuthorityPrefabSpawner { ServerAuthorityEntitiesToSpawn = [sun, moon] });
        world.Step(0);
        server.NetEntities.Select(it => it.networkEntity.Object.Name).ShouldBe(["Sun(Clone)", "Moon(Clone)"]);
    }

    [Fact]
    public void ADestroyedObjectIsRemovedOnAllPeers()
    {
        var (ada, ben) = (network.Join(), network.Join());
        network.Step();
        ada.GetOnServer<Diary>().Object.DestroyNow();
        network.Step();
        ben.Client.GetNetworkEntitiesOfType<Diary>().ShouldBeEmpty();
    }

    [Fact]
    public void NothingReachesAPlayerThatWasDestroyed()
    {
        var ada = network.Join();
        var diary = ada.GetOnServer<Diary>();
        ada.Do<Diary>(mine => mine.Name(mine.NetworkEntity));
        diary.Object.DestroyNow();
        network.Step(2);
        diary.Named.ShouldBeNull();
        network.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void AnEntityVisibleToOneIsSeenByThatOneOnly()
    {
        var (ada, ben) = (network.Join(), network.Join());
        var secret = new Template(
            "Secret",
            () =>
                new()
                {
                    Components =
                    [
                        new NetworkEntity { networkTypeId = "Secret" },
                        new NetworkVisibleToOne { toWhom = ada.OnServer.networkEntity },
                    ],
                }
        );
        ada.Client.RegisterPrefab(secret);
        ben.Client.RegisterPrefab(secret);
        using var _ = network.World.Enter();
        var entity = network.Server.NetworkSpawnFromPrefab(secret)!;
        network.Step();
        Sees(ada).ShouldBeTrue();
        Sees(ben).ShouldBeFalse();
        entity.Object.Get<NetworkVisibleToOne>()!.toWhom = ben.OnServer.networkEntity;
        network.Step();
        Sees(ada).ShouldBeFalse();
        Sees(ben).ShouldBeTrue();

        bool Sees(TestClient client) => client.Client.TryGetNetworkEntityById(entity.networkId, out var _);
    }

    [Fact]
    public void AChildEntitySpawnsWithItsParentAndSharesItsOwner()
    {
        var (ada, ben) = (network.Join(), network.Join());
        var pet = new Template("Pet", () => new() { Components = [new NetworkEntity { networkTypeId = "Pet" }] });
        ada.Client.RegisterPrefab(pet);
        ben.Client.RegisterPrefab(pet);
        using var _ = network.World.Enter();
        var child = network.Server.AddChildNetworkEntity(pet, ada.OnServer.networkEntity!)!;
        network.Step();
        foreach (var client in network.Clients)
        {
            client.Client.TryGetNetworkEntityById(child.networkId, out var copy).ShouldBeTrue();
            copy!.parentEntity!.networkId.ShouldBe(ada.OnServer.networkEntity!.networkId);
        }
        network.Server.NetworkDestroy(ada.OnServer.networkEntity!.Object);
        network.Step();
        ben.Client.TryGetNetworkEntityById(child.networkId, out var _).ShouldBeFalse();
    }

    [Fact]
    public void APlayerWhoseSetupThrowsIsNotSpawned()
    {
        using var _ = network.World.Enter();
        var ada = network.Join();
        network.Server.CreateNetworkEntityForPlayer(ada.OnServer, _ => throw new InvalidOperationException("on purpose")).ShouldBeNull();
        network.Server.NetEntities.Count.ShouldBe(1);
    }
}
