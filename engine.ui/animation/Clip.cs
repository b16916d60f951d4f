namespace Engine.UI;

/// <summary>A callback that an <see cref="Animator"/> invokes at a given time of a clip, in seconds.</summary>
public readonly record struct ClipEvent(float Time, Action Call)
{
    public static implicit operator ClipEvent((float Time, Action Call) it) => new(it.Time, it.Call);
}

/// <summary>
/// An animation: tracks that change values over time, and events at given times. Each event is raised once in a run, even if a long
/// frame steps past it, because a match waits for some of them.
/// </summary>
public sealed class Clip(string name)
{
    private float? length;

    public string Name => name;

    public Track[] Tracks { get; init; } = [];

    /// <summary>The clip's events. They can be added and removed at any time.</summary>
    public List<ClipEvent> Events { get; init; } = [];

    /// <summary>The clip's length in seconds. Defaults to the time of the last keyframe or event.</summary>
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

/// <summary>A rule by which an <see cref="Animator"/> switches to another clip by itself.</summary>
public sealed record Transition(string To)
{
    /// <summary>The clip that must be current. Null allows any clip except <see cref="To"/>.</summary>
    public string? From { get; init; }

    /// <summary>The name of a trigger that must be set. Taking the transition resets it.</summary>
    public string? Trigger { get; init; }

    /// <summary>Whether the transition waits until the current clip has ended.</summary>
    public bool AtEnd { get; init; }

    /// <summary>The length of the cross-fade in seconds.</summary>
    public float Fade { get; init; }
}
