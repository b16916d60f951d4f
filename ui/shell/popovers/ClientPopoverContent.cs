/// <summary>
/// What a <see cref="ClientPopoverUI"/> shows. The panel owns a content that it accepts; the caller destroys one that it refuses.
/// </summary>
public abstract class ClientPopoverContent : Component
{
    /// <summary>A higher priority pushes a lower one out of the panel.</summary>
    public enum PopoverPriority
    {
        MatchmakingInfo = 0,
        ChallengeIn = 10,
        ChallengeOut = 20,
        MatchmakingReady = 30,
        MatchmakingSelectDeck = 31,
    }

    /// <summary>Asks the host to take the content away, and then to run the callback.</summary>
    public event Action<Action?>? DismissEvent;

    /// <summary>The height of the panel while it shows this content.</summary>
    public virtual float Height => 220;

    /// <summary>Whether it appears by itself. Its first clicks may then be meant for what it covers, so the panel ignores them.</summary>
    public virtual bool ComesUnasked => true;

    public abstract PopoverPriority GetPriority();

    /// <summary>Does nothing, and does not call back, if no host has the content.</summary>
    public void Dismiss(Action? onComplete = null) => DismissEvent?.Invoke(onComplete);
}
