/// <summary>Connects the board screen with the client's end of a match for emotes and touches. Main thread only.</summary>
public sealed class MatchInteractions
{
    /// <summary>Another player has sent an emote. The number is that player's seat in the match.</summary>
    public event Action<int, EmoteType>? OnEmoteMessageReceived;

    public static MatchInteractions Instance => World.Current.Get<MatchInteractions>();

    /// <summary>Set by the client while it is in a match on a server. Without it, emotes are only shown on this device.</summary>
    public IInteractionSender? Sender { get; set; }

    /// <summary>Set by the board screen. Without it, received touches are dropped.</summary>
    public GameInteractionHandler? Handler { get; set; }

    public void ReceiveEmote(int sourceControllerId, EmoteType emote) => OnEmoteMessageReceived?.Invoke(sourceControllerId, emote);
}
