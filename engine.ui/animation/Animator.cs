namespace Engine.UI;

/// <summary>Plays one of its clips at a time.</summary>
public sealed class Animator : Component
{
    private readonly HashSet<string> flags = [];
    private readonly HashSet<string> triggers = [];
    private readonly List<ClipEvent> due = [];
    private float time;
    private float fade;
    private float fadeTime;
    private long startFrame;
    private bool isFresh;

    public required IReadOnlyList<Clip> Clips { get; init; }

    public IReadOnlyList<Transition> Transitions { get; init; } = [];

    /// <summary>The state that it is in whenever its object appears; absent for none.</summary>
    public string? StartsWith { get; init; }

    public float Speed { get; set; } = 1;

    /// <summary>Goes on while the game's time stands still.</summary>
    public bool UsesRealTime { get; set; }

    /// <summary>What is playing, or was last. It is known right after <see cref="Play"/>.</summary>
    public Clip? Current { get; private set; }

    /// <summary>False once a clip that does not loop has reached its end.</summary>
    public bool IsPlaying => Current is { } clip && (clip.Loops || time < clip.Length);

    /// <summary>Seconds into the clip.</summary>
    public float Time => time;

    public Clip? Find(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                return clip;
        return null;
    }

    /// <summary>Begins a state from its start, also the one that is playing. Its first picture shows at once.</summary>
    public void Play(string state) => CrossFade(state, 0);

    /// <summary>The same, but the values glide over from where they are.</summary>
    public void CrossFade(string state, float seconds)
    {
        if (Find(state) is not { } clip)
        {
            // A flight that waits for the end of a clip that does not exist would wait for ever: this has to be seen.
            World.Log.Write(LogType.Error, $"{Object.Name} has no animation '{state}'", this);
            return;
        }
        Current = clip;
        time = 0;
        fade = 0;
        fadeTime = seconds;
        startFrame = Clock.Frame;
        isFresh = true;
        if (seconds > 0)
            foreach (var track in clip.Tracks)
                track.Remember();
        if (IsLive)
            Write();
    }

    public void SetFlag(string name, bool value)
    {
        if (value)
            flags.Add(name);
        else
            flags.Remove(name);
    }

    public bool GetFlag(string name) => flags.Contains(name);

    /// <summary>Holds until a transition uses it, or until it is taken back.</summary>
    public void SetTrigger(string name) => triggers.Add(name);

    public void ResetTrigger(string name) => triggers.Remove(name);

    protected override void OnEnabled()
    {
        World.Get<Animators>().Add(this);
        if (Current is null && StartsWith is { } start)
            Play(start);
    }

    protected override void OnDisabled()
    {
        World.Get<Animators>().Remove(this);
        // Switched off alone it stands still and goes on later; with its object, it starts anew.
        if (!Object.IsActiveInScene)
            Current = null;
    }

    /// <summary>Moves on and writes the values. The calls that came due wait until all animators have done so.</summary>
    internal void Advance()
    {
        Follow();
        if (Current is not { } clip)
            return;
        var step = startFrame == Clock.Frame ? 0 : Speed * (UsesRealTime ? Clock.UnscaledStep : Clock.Step);
        var wasPlaying = IsPlaying || isFresh;
        var before = isFresh ? float.NegativeInfinity : time;
        isFresh = false;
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

    internal void CallDue()
    {
        // A call may begin another clip; the others of its moment come all the same.
        for (var i = 0; i < due.Count; i++)
        {
            try
            {
                due[i].Call();
            }
            catch (Exception fault)
            {
                World.Log.Exception(fault, this);
            }
        }
        due.Clear();
    }

    private void Collect(Clip clip, float after, float upTo)
    {
        var first = due.Count;
        foreach (var it in clip.Events)
        {
            // A call set behind the end of its clip comes with the end.
            var when = Math.Min(it.Time, clip.Length);
            if (when <= after || when > upTo)
                continue;
            var place = due.Count;
            while (place > first && due[place - 1].Time > it.Time)
                place--;
            due.Insert(place, it);
        }
    }

    private void Write()
    {
        var share = fadeTime > 0 ? Math.Clamp(fade / fadeTime, 0, 1) : 1;
        foreach (var track in Current!.Tracks)
            track.Write(time, share);
    }

    private void Follow()
    {
        foreach (var transition in Transitions)
        {
            if (transition.From is { } from ? from != Current?.Name : transition.To == Current?.Name)
                continue;
            if (transition.Flag is { } flag && flags.Contains(flag) != transition.Is)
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

/// <summary>All animators of a world that are on. Each frame they write their values, and only then come the calls.</summary>
internal sealed class Animators
{
    private readonly List<Animator> live = [];
    private readonly List<Animator> walking = [];
    private bool hasJoined;

    public void Add(Animator animator)
    {
        live.Add(animator);
        if (hasJoined)
            return;
        hasJoined = true;
        animator.World.During(FramePhase.Animate, Step);
    }

    public void Remove(Animator animator) => live.Remove(animator);

    private void Step()
    {
        walking.AddRange(live);
        foreach (var animator in walking)
        {
            if (!animator.IsLive)
                continue;
            try
            {
                animator.Advance();
            }
            catch (Exception fault)
            {
                animator.World.Log.Exception(fault, animator);
            }
        }
        foreach (var animator in walking)
            animator.CallDue();
        walking.Clear();
    }
}
