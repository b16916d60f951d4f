namespace Tarvel.Infrastructure;

/// <summary>A PUID that a client has heard, and what the server has found out about it so far.</summary>
public sealed class PendingNearbyPlayer(string puid)
{
    public readonly string puid = puid;
    public ProfileId userId = ProfileId.InvalidId;
    public DisplayName? displayName;
}
