/// <summary>
/// The server does not look at an entity until a change is reported. Each change here is the only one in its frame, so that no other
/// can hide a missing report.
/// </summary>
public sealed class IdleEntityTests : IDisposable
{
    private const int FramesUntilIdle = 3;

    private readonly TestNetwork network = new(() => [new Bag(isServer: true)], () => [new Bag(isServer: false)]);
    private readonly TestClient ada;

    public IdleEntityTests()
    {
        ada = network.Join();
        network.Step(FramesUntilIdle);
    }

    [Fact]
    public void EveryKindOfChangeIsSent()
    {
        var random = new Random(1);
        for (var i = 0; i < 1000; i++)
        {
            ada.DoOnServer<Bag>(bag => bag.Change(random));
            network.Step(FramesUntilIdle);
            ada.Get<Bag>().Describe(withSecrets: true).ShouldBe(ada.GetOnServer<Bag>().Describe(withSecrets: true), $"change {i}");
        }
    }

    [Fact]
    public void ABehaviourThatIsAddedLaterIsSent()
    {
        ada.Do<NetworkEntity>(entity => entity.AddNetworkBehaviour<Score>());
        ada.DoOnServer<NetworkEntity>(entity => entity.AddNetworkBehaviour<Score>().Points.Value = 7);
        network.Step(FramesUntilIdle);
        ada.Get<Score>().Points.Value.ShouldBe(7);
    }

    [Fact]
    public void AContainerThatIsRegisteredLaterIsSent()
    {
        var mirror = new SyncValueInt();
        Register(new SyncValueInt(7), mirror);
        mirror.Value.ShouldBe(7);
    }

    [Fact]
    public void AnArrayIsSentWhenItStartsTrackingChanges()
    {
        var numbers = new SyncArray<int>(trackChanges: false) { 7 };
        var mirror = new SyncArray<int>(trackChanges: false);
        Register(numbers, mirror);

        numbers.StartTrackingChanges();
        network.Step(FramesUntilIdle);
        mirror.ShouldBe([7]);
    }

    public void Dispose() => network.Dispose();

    private void Register(AutoSyncable container, AutoSyncable mirror)
    {
        ada.Do<Bag>(bag => bag.RegisterAutoSyncable("late", mirror));
        ada.DoOnServer<Bag>(bag => bag.RegisterAutoSyncable("late", container));
        network.Step(FramesUntilIdle);
    }

    private sealed class Score : NetworkBehaviour
    {
        public SyncValueInt Points { get; } = new();
    }
}
