public enum LobbyFormationFailReason
{
    None,
    CreationFail,
    JoinLobbyFail,
    InvalidDeck,
    InvalidTutorial,

    /// <summary>The client asked for a kind of match, or a number of players, that does not exist.</summary>
    InvalidMatchmakingType,

    /// <summary>An AI could not join, or the match could not be created.</summary>
    CannotContinueFormation,

    /// <summary>A player of a full lobby left, or did not get ready in time.</summary>
    MatchmakingTimeout,
}
