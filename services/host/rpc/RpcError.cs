using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Why a JSON-RPC request failed. <see cref="JsonRpcConnection"/> lists the codes that are common to all methods.</summary>
public sealed record RpcError(int code, string? message, JToken? data = null)
{
    public static readonly RpcError NotConnected = new(JsonRpcConnection.ERROR_NOT_CONNECTED, "Not connected");

    /// <summary>The service answered, but not in the form of the method's contract.</summary>
    public static readonly RpcError UnreadableReply = new(JsonRpcConnection.ERROR_UNREADABLE_REPLY, "Unreadable reply");

    /// <summary>The link was down, so the request was never sent.</summary>
    public bool IsNotConnected => code == JsonRpcConnection.ERROR_NOT_CONNECTED;

    public bool IsTimeout => code == JsonRpcConnection.ERROR_TIMEOUT;

    public bool IsShuttingDown => code == JsonRpcConnection.ERROR_SHUTTING_DOWN;

    /// <summary>Leaves <see cref="data"/> out, which may hold keys.</summary>
    public override string ToString() => $"{code}: {message}";
}
