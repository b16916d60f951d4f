namespace Engine.UI;

/// <summary>A value at a time of a clip, and the easing that leads to it. Can be written as <c>(0.2f, 1f, Ease.Out)</c>.</summary>
public readonly record struct Keyframe<T>(float Time, T Value, Ease Ease = Ease.Smooth)
{
    public static implicit operator Keyframe<T>((float Time, T Value) key) => new(key.Time, key.Value);

    public static implicit operator Keyframe<T>((float Time, T Value, Ease Ease) key) => new(key.Time, key.Value, key.Ease);
}

/// <summary>The keyframes of one animated value in a <see cref="Clip"/>. Create tracks with <see cref="Tracks"/>.</summary>
public abstract class Track
{
    /// <summary>The time of the last keyframe, in seconds.</summary>
    public abstract float Length { get; }

    /// <summary>Whether the value is also applied in every frame after the clip has ended.</summary>
    internal virtual bool WritesAtRest => false;

    /// <summary>Stores the current value as the start of a cross-fade.</summary>
    internal abstract void Remember();

    /// <summary>Applies the value at <paramref name="time"/>.</summary>
    /// <param name="share">The blend weight: 0 for the remembered value, 1 for the clip's.</param>
    internal abstract void Write(float time, float share);
}

internal sealed class Track<T>(Func<T> get, Action<T> set, Func<T, T, float, T> blend, Keyframe<T>[] keys, bool writesAtRest) : Track
{
    private T remembered = default!;

    public override float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    internal override bool WritesAtRest => writesAtRest;

    internal override void Remember() => remembered = get();

    internal override void Write(float time, float share)
    {
        if (keys.Length == 0)
            return;
        var value = At(time);
        set(share >= 1 ? value : blend(remembered, value, share));
    }

    private T At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next == 0)
            return keys[0].Value;
        if (next == keys.Length)
            return keys[^1].Value;
        ref readonly var from = ref keys[next - 1];
        ref readonly var to = ref keys[next];
        return blend(from.Value, to.Value, to.Ease.At((time - from.Time) / (to.Time - from.Time)));
    }
}
