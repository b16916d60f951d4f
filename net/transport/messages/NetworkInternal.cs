namespace Tarvel;

public static partial class NetworkInternal
{
    /// <summary>
    /// The first byte of a message. Values stay below 128: the top bit marks a message that comes in several packets.
    /// </summary>
    public enum InternalMessageType : byte
    {
        Login = 1,
        LoginReply = 2,
        CreatePlayer = 10,
        CreateNetworkEntity = 11,
        UpdateNetworkEntity = 12,
        DestroyNetworkEntity = 13,
        RPC = 20,
        RPCReply = 21,
        GameMessage = 30,
        GameMessageReply = 31,
        DestroyPlayer = 40,
    }
}
