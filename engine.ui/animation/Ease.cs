namespace Engine.UI;

/// <summary>An easing function: how an animated value speeds up and slows down.</summary>
public enum Ease
{
    Linear,

    /// <summary>Starts slowly.</summary>
    In,

    /// <summary>Ends slowly. Suits a reaction to input.</summary>
    Out,
    InOut,

    /// <summary>Starts and ends slowly, more gently than <see cref="InOut"/>.</summary>
    Smooth,

    /// <summary>Overshoots the target a little and comes back.</summary>
    OutBack,

    /// <summary>Keeps the old value, then jumps to the new one at the end.</summary>
    Jump,
}

public static class Easing
{
    /// <summary>Returns the eased progress for a normalised <paramref name="time"/>. Both run from 0 to 1.</summary>
    public static float At(this Ease ease, float time)
    {
        time = Math.Clamp(time, 0, 1);
        var rest = 1 - time;
        return ease switch
        {
            Ease.In => time * time * time,
            Ease.Out => 1 - rest * rest * rest,
            Ease.InOut => time < 0.5f ? 4 * time * time * time : 1 - 4 * rest * rest * rest,
            Ease.Smooth => time * time * (3 - 2 * time),
            Ease.OutBack => 1 - 2.7f * rest * rest * rest + 1.7f * rest * rest,
            Ease.Jump => time < 1 ? 0 : 1,
            _ => time,
        };
    }
}
