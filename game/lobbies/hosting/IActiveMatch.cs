using Tarvel.Infrastructure;

/// <summary>A match as the server of one of its players sees it, wherever it is hosted.</summary>
public interface IActiveMatch
{
    Lobby Lobby { get; }

    MatchmakingType MatchmakingType { get; }

    /// <summary>The host's id in discovery.</summary>
    long ServerInstanceId { get; }

    /// <summary>The host's broker cluster, or null for a match on this server.</summary>
    string? ServerLocation { get; }
}
