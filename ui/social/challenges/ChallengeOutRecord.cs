/// <summary>A challenge that the player has sent.</summary>
public sealed class ChallengeOutRecord(ChallengeClient challenge) : ChallengeRecord(challenge)
{
    public DateTime TimeSent => timestamp;
}
