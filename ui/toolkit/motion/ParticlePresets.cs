using System.Numerics;

/// <summary>Particle systems in the game's look. Lengths are layout units; any property can be changed afterwards.</summary>
public static class ParticlePresets
{
    private static readonly Gradient FadeOut = Gradient.FromAlpha(new(0, 1), new(0.5f, 0.9f), new(1, 0));
    private static readonly Gradient FadeInAndOut = Gradient.FromAlpha(new(0, 0), new(0.3f, 1), new(0.6f, 1), new(1, 0));
    private static readonly Curve Shrink = Curve.Linear(0, 1, 1, 0.3f);
    private static readonly Curve Twinkle = new(new CurveKey(0, 0), new CurveKey(0.35f, 1), new CurveKey(1, 0));

    /// <summary>Streaks that fly apart once and fall a little.</summary>
    /// <param name="radius">About how far the fastest get.</param>
    public static Particles Burst(Color color, int count = 40, float radius = 140)
    {
        var particles = Glowing("glow", color);
        particles.Duration = 0.05f;
        particles.Bursts = [new Burst(0, count)];
        particles.Lifetime = (0.4f, 0.85f);
        particles.Speed = (radius * 1.2f, radius * 4.2f);
        particles.Drag = 0.98f;
        particles.Gravity = new Vector3(0, -radius * 1.5f, 0);
        particles.Size = (12, 26);
        particles.StretchSeconds = 0.09f;
        particles.Colors = FadeOut;
        particles.Sizes = Shrink;
        return particles;
    }

    /// <summary>Glows that stay behind while the object moves. It emits until it is stopped.</summary>
    public static Particles Trail(Color color, float width = 34)
    {
        var particles = Glowing("glow", color);
        particles.IsInWorld = true;
        particles.Loops = true;
        particles.Rate = 40;
        particles.RateOverDistance = 0.4f;
        particles.Lifetime = (0.2f, 0.5f);
        particles.Speed = (0, width);
        particles.Area = new Vector2(width / 8);
        particles.Size = (width * 0.5f, width * 1.6f);
        particles.Colors = FadeOut;
        particles.Sizes = Shrink;
        return particles;
    }

    /// <summary>Stars that twinkle in an area until they are stopped.</summary>
    public static Particles Sparkle(Color color, Vector2 areaSize, float perSecond = 10)
    {
        var particles = Glowing("fx-star", color);
        particles.Loops = true;
        particles.Rate = perSecond;
        particles.Lifetime = (0.6f, 1.2f);
        particles.Speed = (4, 16);
        particles.Direction = (60, 120);
        particles.Area = areaSize / 2;
        particles.Size = (16, 40);
        particles.Spin = (-40, 40);
        particles.Sizes = Twinkle;
        return particles;
    }

    /// <summary>A few slow lights for a backdrop.</summary>
    public static Particles Fireflies(Vector2 areaSize)
    {
        var particles = Glowing("glow", new Color(1, 0.85f, 0.45f, 0.8f));
        particles.Loops = true;
        particles.Rate = 3;
        particles.Lifetime = (4, 8);
        particles.Speed = (4, 14);
        particles.Area = areaSize / 2;
        particles.IsRound = false;
        particles.Size = (8, 20);
        particles.Colors = FadeInAndOut;
        return particles;
    }

    /// <summary>Plays a system at a world position, above all screens, and destroys it when its last particle is gone.</summary>
    /// <param name="layer">One of <see cref="UILayers"/>.</param>
    public static void PlayOnce(Particles particles, Vector3 position, string layer = UILayers.Drag) =>
        PlayOnce(particles, position, UIRoot.Instance.SharedCanvas(layer));

    /// <summary>
    /// Plays a system at a world position below <paramref name="parent"/>, and destroys it when it has ended or is hidden.
    /// </summary>
    public static void PlayOnce(Particles particles, Vector3 position, SceneObject parent)
    {
        // The system joins last, so that it starts where its object stands.
        var effect = parent.Add(new SceneObject("Particles") { Rect = Rects.Center(0, 0) });
        effect.Placement.Position = position;
        effect.Add(particles);
        effect.Add(new VFX_AutoDestroyParticle());
    }

    private static Particles Glowing(string sprite, Color color) =>
        new()
        {
            Sprite = World.Current.Get<UISprites>()[sprite],
            Material = Material.Additive,
            StartColor = color,
        };
}
