using Tarvel.Infrastructure;

/// <summary>A match that another server hosts.</summary>
public sealed record RemoteActiveMatch(Lobby Lobby, long ServerInstanceId, string? ServerLocation) : IActiveMatch
{
    public MatchmakingType MatchmakingType { get; } = Lobby.GetMatchmakingType();
}
