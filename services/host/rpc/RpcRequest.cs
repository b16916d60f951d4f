using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One request of a <see cref="NetworkServiceConnection"/>.</summary>
/// <param name="Parameters">Read later on another thread, so do not change it afterwards.</param>
public sealed record RpcRequest(string Method, int Version, JContainer? Parameters)
{
    /// <summary>Null waits until the link closes.</summary>
    public uint? TimeoutSeconds { get; init; } = 15;

    /// <summary>Returns the line to log for an error, or null for an expected one. Not asked when the link was down.</summary>
    public Func<RpcError, string?>? DescribeError { get; init; }

    /// <summary>Whether <see cref="DescribeError"/> is also asked when the request fails because the server shuts down.</summary>
    public bool LogsShutdown { get; init; }
}
