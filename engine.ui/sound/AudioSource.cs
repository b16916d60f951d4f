namespace Engine.UI;

/// <summary>Plays one <see cref="AudioClip"/> at a time, optionally from its object's position.</summary>
public sealed class AudioSource : Component
{
    internal readonly Voice Voice = new();
    internal bool IsInMixer;

    public AudioClip? Clip { get; set; }

    public MixerGroup? Group { get; set; }

    public float Volume
    {
        get;
        set
        {
            if (float.IsFinite(value))
                field = value;
        }
    } = 1;

    /// <summary>The playback speed, which also changes the pitch. 2 is an octave up.</summary>
    public float Pitch
    {
        get => (float)Voice.Pitch;
        set => Voice.Pitch = float.IsFinite(value) ? Math.Clamp(value, 0.01f, 100) : 1;
    }

    public bool IsLooping
    {
        get => Voice.IsLooping;
        set => Voice.IsLooping = value;
    }

    public bool PlaysWhenEnabled { get; set; }

    /// <summary>How positional the sound is: at 0 its position is ignored, at 1 it is panned and fades with distance.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>The distance up to which a positional sound has full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>The distance from which a positional sound is silent. It fades linearly from <see cref="MinDistance"/>.</summary>
    public float MaxDistance { get; set; } = 500;

    public bool IsPlaying => IsInMixer;

    /// <summary>The playback position in seconds. It equals the clip's length once the clip has ended.</summary>
    public float Time => Math.Min(Voice.Seconds, Clip?.Length ?? 0);

    /// <summary>Starts the clip from its beginning, also when it is playing.</summary>
    public void Play() => World.Get<Mixer>().Start(this);

    public void Stop()
    {
        if (IsInMixer)
            World.Get<Mixer>().Stop(this);
    }

    protected override void OnEnabled()
    {
        if (PlaysWhenEnabled)
            Play();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Updates the voice's left and right volume from the source's volume and position.</summary>
    internal void UpdateVolumes()
    {
        var left = Volume * (Group?.Gain ?? 1);
        var right = left;
        if (SpatialBlend > 0)
        {
            var position = Placement.Position; // The listener is at the origin.
            var distance = position.Length();
            var nearness =
                MaxDistance > MinDistance ? Math.Clamp((MaxDistance - distance) / (MaxDistance - MinDistance), 0, 1)
                : distance <= MinDistance ? 1
                : 0;
            var side = distance > 0 ? position.X / distance : 0;
            left *= Blend(nearness * Math.Min(1, 1 - side));
            right *= Blend(nearness * Math.Min(1, 1 + side));
        }
        Voice.TargetLeft = left;
        Voice.TargetRight = right;
    }

    private float Blend(float positioned) => 1 + (positioned - 1) * Math.Min(SpatialBlend, 1);
}
