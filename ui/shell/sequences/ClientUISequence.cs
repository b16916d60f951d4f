/// <summary>A presentation that waits its turn, such as an award. It must call <see cref="Hide"/> itself when it is over.</summary>
public abstract class ClientUISequence : ClientUIElement
{
    private Action? onDone;

    public bool IsDone { get; set; }

    /// <summary>One of <see cref="UILayers"/>.</summary>
    public virtual string SortingLayer => UILayers.Fanfare;

    /// <summary>Whether it hides the screen behind it. The <see cref="SequenceGround"/> then bridges the gap to the next one.</summary>
    public virtual bool HidesScreen => false;

    public void Show()
    {
        EnsureBuilt();
        IsDone = false;
        Object.IsActive = true;
    }

    /// <summary>Marks the sequence as done. Its runner deactivates it in the next update.</summary>
    public void Hide()
    {
        IsDone = true;
        var callbacks = onDone;
        onDone = null;
        callbacks?.Invoke();
    }

    /// <summary>Calls back once the sequence is done, which may be now.</summary>
    public void WhenDone(Action callback)
    {
        if (IsDone)
            callback();
        else
            onDone += callback;
    }
}
