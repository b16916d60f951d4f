/// <summary>The player component that knows whether its player is in a match.</summary>
public interface IUserMatch
{
    bool IsInActiveMatch { get; }

    bool IsJoiningMatch { get; }

    /// <summary>Of the active match.</summary>
    MatchmakingType MatchmakingType { get; }

    /// <summary>Whether the active match was formed in a lobby of the visibility AI.</summary>
    bool IsAiLobby { get; }
}
