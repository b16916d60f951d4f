/// <summary>What a match needs of the server that hosts it, and of the people's other ways to talk there.</summary>
public interface IMatchHost
{
    string? LobbyId { get; }

    /// <summary>A person of the match has sent an emote: the seat, and what it was.</summary>
    event Action<int, EmoteType>? OnEmoteReceived;

    // Each reaches the people at all seats but the one that it comes from.

    void SendEmoteMessage(int sourcePlayerControllerId, EmoteType emote);

    /// <summary>The seat touches its hand.</summary>
    void SendCardInteraction(int sourcePlayerControllerId);

    /// <summary>Reports that a seat touched a buff.</summary>
    /// <param name="buffPlayerIndex">The buff's owner as the receiver sees it: 0 for the receiver's side.</param>
    void SendBuffInteraction(int sourcePlayerControllerId, int buffPlayerIndex, int runtimeId, int assetId);

    /// <inheritdoc cref="SendBuffInteraction"/>
    void SendHeroInteraction(int sourcePlayerControllerId, int heroIndex);
}
