using System.Numerics;

namespace Engine.UI;

/// <summary>Plays one clip at a time from where its object is.</summary>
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

    /// <summary>Speed and pitch together; 2 is an octave up.</summary>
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

    /// <summary>0 sounds the same everywhere; 1 comes from the object's place and fades with its distance.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Full volume up to here.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>Silence from here on; linear in between.</summary>
    public float MaxDistance { get; set; } = 500;

    public bool IsPlaying => IsInMixer;

    /// <summary>Seconds of the clip that have been played; its length once it has ended.</summary>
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

    /// <summary>Tells the voice how loud each ear hears it now.</summary>
    internal void Aim(Placement? listener)
    {
        var left = Volume * (Group?.Gain ?? 1);
        var right = left;
        if (SpatialBlend > 0)
        {
            var towards = listener?.PointToLocal(Placement.Position) ?? Placement.Position;
            var distance = towards.Length();
            var nearness =
                MaxDistance > MinDistance ? Math.Clamp((MaxDistance - distance) / (MaxDistance - MinDistance), 0, 1)
                : distance <= MinDistance ? 1
                : 0;
            var side = distance > 0 ? Vector3.Dot(towards, Vector3.UnitX) / distance : 0;
            left *= Blend(nearness * Math.Min(1, 1 - side));
            right *= Blend(nearness * Math.Min(1, 1 + side));
        }
        Voice.TargetLeft = left;
        Voice.TargetRight = right;
    }

    private float Blend(float positioned) => 1 + (positioned - 1) * Math.Min(SpatialBlend, 1);
}
