/// <summary>Lets a player of this tool claim a seat.</summary>
[NetworkSyncId("Guest")]
public sealed class GuestServer(Action<NetworkEntity, int> sit) : NetworkBehaviour
{
    [NetworkRPC]
    public void Sit(int seat) => sit(NetworkEntity, seat);
}
