using Newtonsoft.Json.Linq;

/// <summary>An entity on one server, and its follower on the same server with the mock or on another with the backend.</summary>
public abstract class PresenceTests : ServiceTest<PresenceService>
{
    private const string Type = nameof(ProfileType.User);
    private const string Id = "ada";
    private const int SettleFrames = 10;

    private readonly TestServer host;
    private readonly List<(int UpdateNumber, bool IsOnline)> updates = [];
    private RemoteEntityPresence? seen;

    protected PresenceTests(bool usesBackend)
        : base(usesBackend)
    {
        host = usesBackend ? Cluster.StartServer() : Server;
        Cluster.StepUntil(() => Server.Services.DiscoveryService!.IsInstanceAvailable(host.Services.DiscoveryService!.GetOurInstanceId()));
    }

    [Fact]
    public void OnlyChangesArePublishedAndTheLastOneSurvivesTheEntity()
    {
        Follow();
        var presence = Host();
        var creationTime = seen!.EntityCreationTime;
        Change(() => presence.SetProperty("level", 1));
        Change(() => presence.SetProperty("level", 1));
        updates.ShouldBe([(1, true), (2, true)]);

        // The backend writes each new one to the disk.
        seen.EntityCreationTime.ShouldBe(creationTime);

        Change(() =>
        {
            presence.SetProperty("level", 2);
            presence.Object.DestroyNow();
        });

        updates[^1].ShouldBe((4, false));
        (seen.TryGetProperty("level", out int level), level).ShouldBe((true, 2));
        Should.Throw<InvalidCastException>(() => seen.TryGetProperty("level", out long _));

        Host();
        updates[^1].ShouldBe((1, true));
        seen.HasProperty("level").ShouldBeFalse();
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void TheEndOfAReplacedEntityLeavesItsSuccessorOnline()
    {
        Follow();
        var old = Host();
        Host();
        Change(old.Object.DestroyNow);

        seen!.IsOnline.ShouldBeTrue();
        host.Get(static () => PresenceNotifier.Instance.IsHostedPresenceRegistered(Type, Id)).ShouldBeTrue();
    }

    [Fact]
    public void EverySubscriptionNeedsItsOwnUnsubscription()
    {
        var presence = Host();
        Follow();
        Follow();
        updates.Count.ShouldBe(2);

        Unfollow();
        Change(() => presence.SetProperty("level", 1));
        updates.Count.ShouldBe(3);
        Unfollow();
        Change(() => presence.SetProperty("level", 2));
        updates.Count.ShouldBe(3);
    }

    [Fact]
    public void AFollowerThatThrowsDoesNotBlockOtherFollowers()
    {
        Server.Do(static () =>
            PresenceNotifier.Instance.SubscribeForPresenceUpdates(Type, [Id], static (_, _) => throw new InvalidOperationException())
        );
        Follow();
        Host();

        updates.ShouldHaveSingleItem();
        Cluster.Errors.ShouldHaveSingleItem();
    }

    [Theory]
    [InlineData(Id, "echo", 1, true, null)]
    [InlineData(Id, "echo", 2, false, "with version 2 when we only support up to 1")]
    [InlineData(Id, "other", 1, false, "Received unhandled presence message other")]
    [InlineData("nobody", "echo", 1, false, null)]
    public void AMessageIsAnsweredOnce(string id, string messageType, int version, bool isHandled, string? error)
    {
        Host().AddMessageHandler("echo", maxVersion: 1, static (_, payload, reply) => reply(success: true, payload["text"]));
        var payload = new JObject { ["text"] = "hello" };

        var (success, answer) = Call<(bool, JToken?)>(done =>
            RemoteEntityPresence.SendMessage(Type, id, messageType, version, payload, (success, answer) => done((success, answer)))
        );

        (success, answer?.ToString()).ShouldBe((isHandled, isHandled ? "hello" : null));
        Cluster.Errors.Count.ShouldBe(error is null ? 0 : 1);
        Cluster.Errors.ShouldAllBe(line => line.Contains(error!));
    }

    [Fact]
    public void TheServicePassesMessagesToAFollowedEntity()
    {
        Host().AddMessageHandler("ping", maxVersion: 1, static (_, _, reply) => reply(success: true, payload: null));
        Follow();
        var message = Json.ParseObject("""{ "type": "ping", "version": 1, "payload": {} }""");

        Call<(bool, JToken?)>(done => Service.SendMessageToPresence(Type, Id, message, (success, answer) => done((success, answer))))
            .ShouldBe((true, null));
    }

    [Fact]
    public void AnEntityWithoutAProfileIsNeverPublished()
    {
        var presence = host.Get(() =>
            host.World.Add(new SceneObject("Entity") { Components = [new ProfileIdComponent()] }).Add<HostedEntityPresence>()
        );
        Change(() => presence.SetProperty("level", 1));

        presence.UpdatePresenceSystem(static (_, _, _, _, _) => Assert.Fail("Published"));
        Change(presence.Object.DestroyNow);
        Cluster.Errors.ShouldBeEmpty();
    }

    private HostedEntityPresence Host()
    {
        var presence = AddEntity(Id);
        Cluster.Step(SettleFrames);
        return presence;
    }

    private HostedEntityPresence AddEntity(string id) =>
        host.Get(() =>
            host
                .World.Add(new SceneObject("Entity") { Components = [new ProfileIdComponent { profileId = new(Type, id) }] })
                .Add<HostedEntityPresence>()
        );

    private void Change(Action change)
    {
        host.Do(change);
        Cluster.Step(SettleFrames);
    }

    private void Follow()
    {
        Server.Do(() => PresenceNotifier.Instance.SubscribeForPresenceUpdates(Type, [Id], Record));
        Cluster.Step(SettleFrames);
    }

    private void Unfollow() => Server.Do(() => PresenceNotifier.Instance.UnsubscribeForPresenceUpdates(Type, [Id], Record));

    private void Record(string id, RemoteEntityPresence presence)
    {
        seen = presence;
        updates.Add((presence.PresenceUpdateNumber, presence.IsOnline));
    }

    public sealed class Mock() : PresenceTests(usesBackend: false);

    public sealed class Network() : PresenceTests(usesBackend: true)
    {
        [Fact]
        public void AFullServerIsPublishedAgainAfterTheBackendRestarts()
        {
            // Together they are larger than a message to any other service may be.
            const int Entities = 1500;
            var ids = Enumerable.Range(0, Entities).Select(static i => $"player{i}").ToList();
            var levels = new Dictionary<string, int>();
            Server.Do(() =>
                PresenceNotifier.Instance.SubscribeForPresenceUpdates(
                    Type,
                    ids,
                    (id, presence) => levels[id] = presence.Properties["level"].GetValue<int>()
                )
            );
            Cluster.Backend!.Kill();
            foreach (var id in ids)
            {
                var presence = AddEntity(id);
                presence.SetProperty("level", 7);
                presence.SetProperty("lists", new string('x', 4000));
            }

            Cluster.Backend.Start();
            Cluster.StepUntil(() => levels.Count == Entities);
            levels.Values.ShouldAllBe(static level => level == 7);
        }
    }
}
