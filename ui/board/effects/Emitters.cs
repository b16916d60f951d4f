using System.Numerics;

/// <summary>The particle systems that the board's effects are built from. Lengths are in layout units.</summary>
public static class Emitters
{
    /// <summary>Sprites of solid things. They cover what is behind them; all others add light.</summary>
    private static readonly string[] SolidSprites = ["smoke", "leaf", "petal", "feather", "thorn", "drop", "shard", "rock", "gear", "bat"];

    private static readonly Gradient FadeOut = Gradient.FromAlpha(new(0, 1), new(0.55f, 0.9f), new(1, 0));
    private static readonly Gradient FadeInAndOut = Gradient.FromAlpha(new(0, 0), new(0.25f, 1), new(0.6f, 0.9f), new(1, 0));
    private static readonly Curve Shrink = Curve.Smooth(0.3f, 1, 1, 0.35f);

    /// <summary>Declares an effect that destroys itself when its last particle is gone.</summary>
    public static SceneObject Effect(Particles root, params Particles?[] others) =>
        new("Effect")
        {
            Rect = Rects.Center(0, 0),
            Components = [root, new VFX_AutoDestroyParticle()],
            Children =
            [
                .. others.OfType<Particles>().Select(static particles => BoardParts.Place("Particles", Rects.Center(0, 0), particles)),
            ],
        };

    /// <summary>Makes a system dark, as a backing that keeps lights visible on bright art.</summary>
    public static Particles AsShade(this Particles particles)
    {
        particles.Sprite = BoardParts.Sprites["glow"];
        particles.Material = null;
        particles.StartColor = new Color(0.02f, 0, 0.04f);
        return particles;
    }

    /// <summary>One sprite that grows from <paramref name="fromSize"/> to <paramref name="toSize"/> and fades.</summary>
    public static Particles Flash(string sprite, Color color, float fromSize, float toSize, float seconds, float delay = 0)
    {
        var particles = Create(sprite, color);
        particles.Duration = delay + 0.05f;
        particles.Bursts = [new Burst(delay, 1)];
        particles.Lifetime = seconds;
        particles.Size = 1;
        particles.Sizes = new Curve(new CurveKey(0, fromSize, SlopeOut: 3 * (toSize - fromSize)), new CurveKey(1, toSize));
        return particles;
    }

    /// <summary>Sprites that fly apart once.</summary>
    public static Particles Scatter(string sprite, Color color, int count, Spread size, Spread speed, float delay = 0)
    {
        var particles = Create(sprite, color);
        particles.Duration = delay + 0.05f;
        particles.Bursts = [new Burst(delay, count)];
        particles.Lifetime = (0.45f, 0.95f);
        particles.Size = size;
        particles.Speed = speed;
        particles.Drag = 0.95f;
        particles.Area = new Vector2(14);
        particles.Sizes = Shrink;
        return particles;
    }

    /// <summary>Sprites that keep appearing in an ellipse until the effect is stopped.</summary>
    public static Particles Stream(string sprite, Color color, float perSecond, Spread size, Spread seconds, Vector2 area = default)
    {
        var particles = Create(sprite, color);
        particles.Loops = true;
        particles.Rate = perSecond;
        particles.Size = size;
        particles.Lifetime = seconds;
        particles.Area = area;
        particles.Colors = FadeInAndOut;
        return particles;
    }

    /// <summary>Sprites that stay behind while the effect moves.</summary>
    public static Particles Trail(string sprite, Color color, float perSecond, Spread size, Spread seconds)
    {
        var particles = Stream(sprite, color, perSecond, size, seconds, new Vector2(10));
        particles.IsInWorld = true;
        particles.Colors = FadeOut;
        particles.Sizes = Shrink;
        return particles;
    }

    /// <summary>Applies the style's gravity, spin and orientation to a system.</summary>
    public static Particles Moving(this Particles particles, EffectStyle style)
    {
        particles.Gravity = new Vector3(0, style.Lift, 0);
        if (style.PointsForward)
        {
            particles.StretchSeconds = 0.02f;
        }
        else if (style.Spin != 0)
        {
            particles.Angle = (0, 360);
            particles.Spin = (-style.Spin, style.Spin);
        }
        return particles;
    }

    public static Particles With(this Particles particles, Action<Particles> change)
    {
        change(particles);
        return particles;
    }

    private static Particles Create(string sprite, Color color) =>
        new()
        {
            Sprite = BoardParts.Sprites["fx-" + sprite],
            Material = SolidSprites.Any(sprite.StartsWith) ? null : Material.Additive,
            StartColor = color,
            Colors = FadeOut,
        };
}
