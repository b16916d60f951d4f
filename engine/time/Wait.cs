namespace Engine;

/// <summary>
/// What a routine waits for before its next step; null is the next frame. Wait objects are shared between routines,
/// so they hold no state of one wait.
/// </summary>
public abstract class Wait
{
    private protected Wait() { }

    public static readonly Wait EndOfFrame = new PhaseWait();
    public static readonly Wait FixedStep = new PhaseWait();

    /// <summary>Seconds of game time, which stands still while the clock's scale is zero.</summary>
    public static Wait Seconds(float seconds) => new SecondsWait(seconds, real: false);

    public static Wait RealSeconds(float seconds) => new SecondsWait(seconds, real: true);

    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    private sealed class PhaseWait : Wait;

    private sealed class ConditionWait(Func<bool> condition) : PolledWait
    {
        public override bool IsDone => condition();
    }
}

internal sealed class SecondsWait(float seconds, bool real) : Wait
{
    public float Duration => seconds;

    public bool IsReal => real;
}

/// <summary>Asked once a frame; a routine that finds it done goes on without a pause.</summary>
public abstract class PolledWait : Wait
{
    public abstract bool IsDone { get; }
}
