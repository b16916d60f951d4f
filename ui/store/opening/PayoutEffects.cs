/// <summary>The colours and particle effects of opening a pack.</summary>
internal static class PayoutEffects
{
    public static readonly Color Amber = Color32.Parse("#FFB050");
    public static readonly Color Ice = Color32.Parse("#70D4FF");
    public static readonly Color Violet = Color32.Parse("#B848FF");
    public static readonly IReadOnlyList<Color> Opal = [Color32.Parse("#FF9CE0"), Color32.Parse("#FFE08A"), Color32.Parse("#80E8FF")];

    private static readonly Gradient FadeOut = new([new ColorKey(0, Color.White)], [new AlphaKey(0, 1), new(0.6f, 0.9f), new(1, 0)]);

    public static Template PackBurst() =>
        Combine("Pack burst", () => [ParticlePresets.Burst(Amber, 80, 420), Ring(Amber, 1100), Stars(Ice, 30, 520)]);

    public static Template LabelSparkle() => Combine("Label sparkle", () => [Stars(Palette.Gold, 10, 130)]);

    /// <summary>What flies out of a card as it turns, by <see cref="CardAsset.Rarity"/>.</summary>
    public static Template[] Reveals() =>
        [
            Combine("Common", () => [ParticlePresets.Burst(Color32.Parse("#B7BCC6"), 16, 190)]),
            Combine("Uncommon", () => [ParticlePresets.Burst(Color32.Parse("#FF9060"), 36, 250)]),
            Combine("Rare", () => [Stars(Palette.Gold, 44, 560), ParticlePresets.Burst(Amber, 60, 360), Ring(Amber, 760)]),
            Combine(
                "Mythic",
                () =>
                    [
                        .. Opal.Select(static color => Stars(color, 37, 1100)),
                        .. Opal.Select(Streaks),
                        Ring(Opal[0], 1500),
                        Ring(Opal[2], 1150),
                    ]
            ),
        ];

    /// <summary>Declares an empty point that carries components, such as a spawner.</summary>
    public static SceneObject Point(string name, float y, params Component[] components) =>
        new(name) { Rect = Rects.Center(0, 0, y: y), Components = components };

    private static Template Combine(string name, Func<Particles[]> createSystems) =>
        new(name, () => new SceneObject(name) { Rect = Rects.Center(0, 0), Children = [.. createSystems().Select(Once)] });

    private static SceneObject Once(Particles particles) => Point("Particles", 0, particles, new VFX_AutoDestroyParticle());

    private static Particles Stars(Color color, int count, float speed)
    {
        var particles = Emit("fx-star", color, count);
        particles.Lifetime = (0.9f, 1.9f);
        particles.Speed = (speed * 0.4f, speed * 1.3f);
        particles.Drag = 0.9f;
        particles.Size = (14, 52);
        particles.Spin = (-60, 60);
        particles.Sizes = new Curve(new CurveKey(0, 0.6f), new CurveKey(0.3f, 1), new CurveKey(1, 0.2f));
        return particles;
    }

    private static Particles Streaks(Color color)
    {
        var particles = Emit("glow", color, count: 8);
        particles.Duration = 0.7f;
        particles.Rate = 24;
        particles.Lifetime = (0.6f, 0.9f);
        particles.Speed = (700, 1200);
        particles.Size = (9, 16);
        particles.StretchSeconds = 0.22f;
        return particles;
    }

    private static Particles Ring(Color color, float size)
    {
        var particles = Emit("fx-ring", color, count: 1);
        particles.Lifetime = 0.6f;
        particles.Size = size;
        particles.Sizes = new Curve(new CurveKey(0, 0.15f), new CurveKey(0.35f, 0.7f), new CurveKey(1, 1));
        particles.Colors = new([new ColorKey(0, Color.White)], [new AlphaKey(0, 0.9f), new(1, 0)]);
        return particles;
    }

    private static Particles Emit(string sprite, Color color, int count) =>
        new()
        {
            Sprite = World.Current.Get<UISprites>()[sprite],
            Material = Material.Additive,
            StartColor = color,
            Duration = 0.05f,
            Bursts = [new Burst(0, count)],
            Colors = FadeOut,
        };
}
