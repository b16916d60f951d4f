namespace Engine.UI;

/// <summary>A call at a time of a clip.</summary>
public readonly record struct ClipEvent(float Time, Action Call)
{
    public static implicit operator ClipEvent((float Time, Action Call) it) => new(it.Time, it.Call);
}

/// <summary>
/// A short film: values that change over time, and calls at given times. Each call comes once in a run, also when a
/// long frame steps past it: the match waits for some of them.
/// </summary>
public sealed class Clip(string name)
{
    private float? length;

    public string Name => name;

    public IReadOnlyList<Track> Tracks { get; init; } = [];

    /// <summary>May gain and lose calls at any time.</summary>
    public List<ClipEvent> Events { get; init; } = [];

    /// <summary>In seconds. Unless it is given, up to the last key or call that the clip was declared with.</summary>
    public float Length
    {
        get
        {
            if (length is { } known)
                return known;
            var last = 0f;
            foreach (var track in Tracks)
                last = Math.Max(last, track.Length);
            foreach (var it in Events)
                last = Math.Max(last, it.Time);
            length = last;
            return last;
        }
        init => length = value;
    }

    public bool Loops { get; init; }

    public override string ToString() => name;
}

/// <summary>When an animator goes from one state to another by itself.</summary>
public sealed record Transition(string To)
{
    /// <summary>Absent for any state but the one that it leads to.</summary>
    public string? From { get; init; }

    /// <summary>The name of a flag, which has to be as <see cref="Is"/> says.</summary>
    public string? Flag { get; init; }

    public bool Is { get; init; } = true;

    /// <summary>The name of a trigger. Following the transition uses it up.</summary>
    public string? Trigger { get; init; }

    /// <summary>Only when the clip has reached its end.</summary>
    public bool AtEnd { get; init; }

    /// <summary>Seconds of the cross-fade.</summary>
    public float Fade { get; init; }
}
