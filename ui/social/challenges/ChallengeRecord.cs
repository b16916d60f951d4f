using Tarvel.Infrastructure;

/// <summary>A pending challenge in the social list.</summary>
public abstract class ChallengeRecord(ChallengeClient challenge)
    : SocialPlayerRecord(challenge.Puid, challenge.DisplayName, item: null, SocialFilter.Challenges)
{
    public LobbyId LobbyId { get; } = challenge.LobbyId;

    /// <summary>When this client learnt of the challenge, in UTC by the server's clock.</summary>
    public DateTime timestamp { get; } = LocalPlayer.ServerUtcNow;
}
