/// <summary>The answer to a player who challenges a friend.</summary>
public enum ChallengeResult
{
    OK,

    /// <summary>The friend has the challenge, but is playing a match.</summary>
    OK_IN_MATCH,
    ALREADY_CHALLENGED,
    LOBBY_CREATION_FAILED,
    INVITE_FAILED,
    NOT_FRIENDS,

    /// <summary>The friend's game is older.</summary>
    INCOMPATIBLE_VERSION_LOWER,
    INCOMPATIBLE_VERSION_HIGHER,
}
