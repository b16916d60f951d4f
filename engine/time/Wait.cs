namespace Engine;

/// <summary>
/// What a routine yields to wait for something. Yielding null waits for the next frame. Waits hold no state of a routine, so they
/// can be cached and shared.
/// </summary>
public abstract class Wait
{
    private protected Wait() { }

    public static readonly Wait EndOfFrame = new PhaseWait();
    public static readonly Wait FixedStep = new PhaseWait();

    /// <summary>Waits for a span of scaled game time.</summary>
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

/// <summary>A wait whose <see cref="IsDone"/> is checked once a frame. If it is done when yielded, the routine continues at once.</summary>
public abstract class PolledWait : Wait
{
    public abstract bool IsDone { get; }
}
