[NetworkSyncId("Guest")]
public sealed class GuestClient : NetworkBehaviour
{
    public void Sit(int seat)
    {
        NetworkEntity.AddNetworkBehaviour<BoardClient>();
        NetworkRPC("Sit", seat);
    }
}
