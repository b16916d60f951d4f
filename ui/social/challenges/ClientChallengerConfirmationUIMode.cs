/// <summary>What a challenge popover announces.</summary>
public enum ClientChallengerConfirmationUIMode
{
    /// <summary>Another player has challenged this one.</summary>
    ChallengeIn,

    /// <summary>The friend whom the player challenged has accepted.</summary>
    ChallengeOut,
}
