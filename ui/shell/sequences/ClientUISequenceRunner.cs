/// <summary>
/// Runs the registered sequence of one class. All runners of that class share it, so a runner touches it only between its
/// own <see cref="Run"/> and <see cref="Stop"/>.
/// </summary>
public sealed class ClientUISequenceRunner<T>(T uiSequence, Action<T>? initialiser) : IClientUISequenceRunner
    where T : ClientUISequence
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ClientUISequence));

    private Action? onDone;
    private bool isStopped;

    public bool IsStarted { get; private set; }

    public bool IsDone => isStopped || (IsStarted && uiSequence.IsDone);

    public bool HidesScreen => uiSequence.HidesScreen;

    public void Run()
    {
        try
        {
            initialiser?.Invoke(uiSequence);
        }
        catch
        {
            // A runner that neither starts nor ends would block its queue for good.
            Stop();
            throw;
        }
        IsStarted = true;
        uiSequence.Show();
    }

    public void Stop()
    {
        var ownsSequence = IsStarted && !isStopped;
        IsStarted = true;
        isStopped = true;
        if (ownsSequence)
        {
            if (!uiSequence.IsDone)
                uiSequence.Hide();
            uiSequence.Object.IsActive = false;
        }

        var callbacks = onDone;
        onDone = null;
        logger.Raise(callbacks);
    }

    public void WhenDone(Action callback)
    {
        if (IsDone)
            callback();
        else
            onDone += callback;
    }
}
