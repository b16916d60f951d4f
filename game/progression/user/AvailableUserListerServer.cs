using Tarvel.Infrastructure;

/// <summary>Lists the players on this server who could start a match now.</summary>
public sealed class AvailableUserListerServer : NetworkBehaviour
{
    public const int MaxNames = 100;

    /// <summary>One call can visit every session of the server.</summary>
    private readonly RateLimiter callLimiter = new(burst: 5, refillSeconds: 2);

    /// <summary>Players in private mode are left out. The caller is included. A client that asks too often gets an empty list.</summary>
    [NetworkRPC]
    public List<DisplayName> GetAvailableUsers() => callLimiter.TryTake() ? ListUsers() : [];

    private static List<DisplayName> ListUsers() =>
        [
            .. SessionTable
                .Instance.AllSessions.Where(static session => session.networkEntity != null)
                .Select(static session => session.networkEntity!.Object.Get<OnlineUserServer>())
                .Where(static user => user is { DisplayName.IsInitialised: true, IsInActiveMatch: false, PrivateMode: false })
                .Select(static user => user!.DisplayName!)
                .Take(MaxNames),
        ];
}
