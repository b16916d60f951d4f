/// <summary>Echoes what it receives, and changes the bag continuously.</summary>
[NetworkSyncId("Peer")]
public sealed class PeerServer : NetworkBehaviour
{
    private readonly Random random = new(1);

    protected override void OnUpdate()
    {
        for (var changes = random.Next(4); changes > 0; changes--)
            Object.Get<Bag>()!.Change(random);
    }

    [NetworkRPC]
    public byte[] Echo(byte[] data) => data;
}
