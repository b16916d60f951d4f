/// <summary>One queued showing of a <see cref="ClientUISequence"/>.</summary>
public interface IClientUISequenceRunner
{
    bool IsStarted { get; }

    bool IsDone { get; }

    /// <inheritdoc cref="ClientUISequence.HidesScreen"/>
    bool HidesScreen { get; }

    void Run();

    /// <summary>Ends the showing. One that is still queued is never shown.</summary>
    void Stop();

    /// <summary>Calls back when the runner is stopped, which is in the update after its sequence has ended, or now if it is done.</summary>
    void WhenDone(Action callback);
}
