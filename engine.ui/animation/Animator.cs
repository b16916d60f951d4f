namespace Engine.UI;

/// <summary>Plays animation clips, one at a time, and switches between them by <see cref="Transitions"/>.</summary>
public sealed class Animator : Component
{
    private readonly HashSet<string> triggers = [];
    private readonly List<ClipEvent> due = [];
    private float time;
    private float fade;
    private float fadeTime;
    private long startFrame;
    private bool hasJustStarted;

    public required IReadOnlyList<Clip> Clips { get; init; }

    public IReadOnlyList<Transition> Transitions { get; init; } = [];

    /// <summary>The clip that plays whenever the object is activated. Null plays none.</summary>
    public string? StartsWith { get; init; }

    public float Speed { get; set; } = 1;

    /// <summary>Whether the animator ignores the time scale, and so keeps playing while the game is paused.</summary>
    public bool UsesRealTime { get; set; }

    /// <summary>The clip that is playing or played last. <see cref="Play"/> sets it at once.</summary>
    public Clip? Current { get; private set; }

    /// <summary>False once a clip that does not loop has reached its end.</summary>
    public bool IsPlaying => Current is { } clip && (clip.Loops || time < clip.Length);

    public Clip? Find(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                return clip;
        return null;
    }

    /// <summary>Plays a clip from its start, even if it is already playing. Its first values are applied at once.</summary>
    public void Play(string state) => CrossFade(state, 0);

    /// <summary>Plays a clip from its start and blends to it from the current values over <paramref name="seconds"/>.</summary>
    public void CrossFade(string state, float seconds) => CrossFadeFrom(state, seconds, startSeconds: 0);

    /// <summary>Like <see cref="CrossFade"/>, but skips the first <paramref name="startSeconds"/> of the clip.</summary>
    public void CrossFadeFrom(string state, float seconds, float startSeconds)
    {
        if (Find(state) is not { } clip)
        {
            // Log this as an error: code that waits for the end of a missing clip would wait for ever.
            World.Log.Write(LogType.Error, $"{Object.Name} has no animation '{state}'", this);
            return;
        }
        Current = clip;
        time = startSeconds;
        fade = 0;
        fadeTime = seconds;
        startFrame = Clock.Frame;
        hasJustStarted = true;
        if (seconds > 0)
            foreach (var track in clip.Tracks)
                track.Remember();
        if (IsLive)
            Write();
    }

    /// <summary>Sets a trigger. It stays set until a transition uses it.</summary>
    public void SetTrigger(string name) => triggers.Add(name);

    protected override void OnEnabled()
    {
        World.Get<Animators>().Add(this);
        if (Current is null && StartsWith is { } start)
            Play(start);
    }

    protected override void OnDisabled()
    {
        World.Get<Animators>().Remove(this);
        // Disabling only the animator pauses the clip. Deactivating its object resets it.
        if (!Object.IsActiveInScene)
            Current = null;
    }

    /// <summary>Advances the clip and applies its values. Due events are queued for <see cref="RaiseDueEvents"/>.</summary>
    internal void Advance()
    {
        TakeTransition();
        if (Current is not { } clip)
            return;
        var step = startFrame == Clock.Frame ? 0 : Speed * (UsesRealTime ? Clock.UnscaledStep : Clock.Step);
        var wasPlaying = IsPlaying || hasJustStarted;
        var before = hasJustStarted ? MathF.BitDecrement(time) : time; // an event at the very start fires too
        hasJustStarted = false;
        time += step;
        fade += step;
        if (clip.Loops && clip.Length > 0)
        {
            if (clip.Events.Count == 0)
                time %= clip.Length;
            for (; time >= clip.Length; time -= clip.Length, before = float.NegativeInfinity)
                Collect(clip, before, clip.Length);
        }
        time = Math.Clamp(time, 0, clip.Length);
        if (wasPlaying)
            Collect(clip, before, time);
        if (wasPlaying || fade - step < fadeTime)
            Write();
        else
            foreach (var track in clip.Tracks)
                if (track.WritesAtRest)
                    track.Write(time, 1);
    }

    internal void RaiseDueEvents()
    {
        // An event may start another clip. The remaining events of this frame are still raised.
        for (var i = 0; i < due.Count; i++)
        {
            try
            {
                due[i].Call();
            }
            catch (Exception exception)
            {
                World.Log.Exception(exception, this);
            }
        }
        due.Clear();
    }

    private void Collect(Clip clip, float after, float upTo)
    {
        var first = due.Count;
        foreach (var it in clip.Events)
        {
            // An event placed after the end of its clip is raised at the end.
            var when = Math.Min(it.Time, clip.Length);
            if (when <= after || when > upTo)
                continue;
            var index = due.Count;
            while (index > first && due[index - 1].Time > it.Time)
                index--;
            due.Insert(index, it);
        }
    }

    private void Write()
    {
        var share = fadeTime > 0 ? Math.Clamp(fade / fadeTime, 0, 1) : 1;
        foreach (var track in Current!.Tracks)
            track.Write(time, share);
    }

    /// <summary>Starts the clip of the first transition whose conditions are met.</summary>
    private void TakeTransition()
    {
        foreach (var transition in Transitions)
        {
            if (transition.From is { } from ? from != Current?.Name : transition.To == Current?.Name)
                continue;
            if (transition.AtEnd && IsPlaying)
                continue;
            if (transition.Trigger is { } trigger && !triggers.Remove(trigger))
                continue;
            CrossFade(transition.To, transition.Fade);
            return;
        }
    }
}
