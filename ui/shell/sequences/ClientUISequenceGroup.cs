/// <summary>Sequences that belong together. The group is done when the one added last is, and then stays done.</summary>
public sealed class ClientUISequenceGroup
{
    private readonly List<IClientUISequenceRunner> sequences = [];
    private IClientUISequenceRunner? lastSequence;
    private Action? onDone;
    private bool isDone;

    /// <summary>Queues a sequence now. One that is not registered is left out, and null is returned.</summary>
    public IClientUISequenceRunner? AddSequence<T>(Action<T>? initialiser = null)
        where T : ClientUISequence
    {
        if (ClientUI.Instance.RunSequence(initialiser) is not { } runner)
            return null;
        sequences.Add(runner);
        lastSequence = runner;
        runner.WhenDone(() => HandleRunnerDone(runner));
        return runner;
    }

    /// <summary>Calls back once the group is done: at once if it is done already, or empty.</summary>
    public void WhenDone(Action callback)
    {
        if (isDone || sequences.Count == 0)
            callback();
        else
            onDone += callback;
    }

    /// <summary>Hides the sequence that is shown, and skips those that are queued.</summary>
    public void Stop()
    {
        foreach (var runner in sequences.ToArray())
        {
            if (!runner.IsDone)
                runner.Stop();
        }
    }

    private void HandleRunnerDone(IClientUISequenceRunner runner)
    {
        if (runner != lastSequence)
            return;
        isDone = true;
        var callbacks = onDone;
        onDone = null;
        callbacks?.Invoke();
    }
}
