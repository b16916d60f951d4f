/// <summary>How a player of this tool says which seat is his.</summary>
[NetworkSyncId("Guest")]
public sealed class GuestServer(Action<NetworkEntity, int> sit) : NetworkBehaviour
{
    [NetworkRPC]
    public void Sit(int seat) => sit(NetworkEntity, seat);
}
