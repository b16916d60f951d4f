namespace Engine.UI;

/// <summary>How a change begins and ends.</summary>
public enum Ease
{
    Linear,

    /// <summary>Starts slowly.</summary>
    In,

    /// <summary>Arrives slowly, for what answers a touch.</summary>
    Out,
    InOut,

    /// <summary>Softer than <see cref="InOut"/> at both ends.</summary>
    Smooth,

    /// <summary>Shoots a little over its goal and comes back.</summary>
    OutBack,

    /// <summary>Keeps the old value until the time has come.</summary>
    Jump,
}

public static class Easing
{
    /// <summary>The part of the way that is done at a part of the time, both from 0 to 1.</summary>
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
