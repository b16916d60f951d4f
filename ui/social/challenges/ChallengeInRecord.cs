/// <summary>A challenge from another player.</summary>
public sealed class ChallengeInRecord(ChallengeClient challenge) : ChallengeRecord(challenge)
{
    /// <summary>Whether the player has opened it in the social panel.</summary>
    public bool Viewed { get; set; }

    public DateTime TimeReceived => timestamp;
}
