using Tarvel.Infrastructure;

/// <summary>Lists the players on this server who could start a match now.</summary>
public sealed class AvailableUserListerServer : NetworkBehaviour
{
    public const int MaxNames = 100;

    /// <summary>Players in private mode are left out. The caller is included.</summary>
    [NetworkRPC]
    public List<DisplayName> GetAvailableUsers() =>
        [
            .. SessionTable
                .Instance.AllSessions.Where(static session => session.networkEntity != null)
                .Select(static session => session.networkEntity!.Object.Get<OnlineUserServer>())
                .Where(static user => user is { DisplayName.IsInitialised: true, IsInActiveMatch: false, PrivateMode: false })
                .Select(static user => user!.DisplayName!)
                .Take(MaxNames),
        ];
}
