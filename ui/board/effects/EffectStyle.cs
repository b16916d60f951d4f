using CardData;

/// <summary>The colour and sprites of the effects of one element or order. Sprites are named without "fx-".</summary>
/// <param name="Colour">The colour of all light in the effect, as "#RRGGBB".</param>
/// <param name="Head">The projectile.</param>
/// <param name="Debris">The sprite that trails behind it and scatters at the hit.</param>
/// <param name="Stamp">The large shape that the hit leaves on the hero for a moment.</param>
public sealed record EffectStyle(string Colour, string Head, string Debris, string Stamp)
{
    /// <summary>Of the debris, in units per second squared; positive rises.</summary>
    public float Lift { get; init; }

    /// <summary>Degrees per second of head and debris. With 0 they stay upright, unless <see cref="PointsForward"/>.</summary>
    public float Spin { get; init; }

    /// <summary>Whether head and debris point in their direction of travel.</summary>
    public bool PointsForward { get; init; }

    /// <summary>The colour of a cloud that follows the head, or null for none.</summary>
    public string? Smoke { get; init; }

    /// <summary>The sprites of a beam from the acting card to the head, one at a time. Empty for no beam.</summary>
    public string[] Beam { get; init; } = [];

    public Color Light => Color32.Parse(Colour);

    public static EffectStyle Attack(Element element) =>
        element switch
        {
            Element.Astral_Gravity => new("#9A6CFF", "swirl", "rock-2", "swirl") { Spin = -420, Smoke = "#1A0A38" },
            Element.Astral_Lunar => new("#B4C4FF", "crescent", "spark", "crescent") { Spin = 540, Lift = -60 },
            Element.Astral_Solar => new("#FFD050", "sun", "star", "sun") { Spin = 120, Beam = ["beam"] },
            Element.Dread_Death => new("#FF5C9C", "skull", "wisp", "skull") { Lift = 160, Smoke = "#2A0618" },
            Element.Dread_Poison => new("#A8F030", "bubble", "bubble", "splash") { Lift = 110, Smoke = "#3C6410" },
            Element.Dread_Shadow => new("#C050F0", "bat", "bat", "slash") { Lift = 60, Smoke = "#0A0410" },
            Element.Mountain_Crystal => new("#7CF4E0", "shard-1", "shard-2", "star") { PointsForward = true, Lift = -420 },
            Element.Mountain_Earth => new("#E0A860", "rock-1", "rock-2", "cracks")
            {
                Spin = 320,
                Lift = -900,
                Smoke = "#6A4A2C",
            },
            Element.Mountain_Fire => new("#FF6414", "flame-1", "flame-2", "flame-1") { Lift = 420, Smoke = "#24100A" },
            Element.Nature_Animals => new("#FFB870", "paw", "paw", "claws") { Lift = -120 },
            Element.Nature_Forest => new("#62D048", "thorn", "leaf", "leaf") { PointsForward = true, Lift = -140 },
            Element.Nature_Soul => new("#70FFC0", "wisp", "petal", "sigil") { PointsForward = true, Lift = 140 },
            Element.Storm_Air => new("#D8F4FF", "gust", "feather", "gust")
            {
                PointsForward = true,
                Lift = 30,
                Smoke = "#9CB8C8",
            },
            Element.Storm_Lightning => new("#58C8FF", "star", "bolt-1", "cracks")
            {
                PointsForward = true,
                Beam = ["bolt-1", "bolt-2", "bolt-3"],
            },
            Element.Storm_Water => new("#3C9CFF", "bubble", "drop", "splash") { Lift = -800 },
            Element.Tech_Explosives => new("#FFA830", "rock-1", "spark", "burst")
            {
                Spin = 500,
                Lift = -300,
                Smoke = "#383030",
            },
            Element.Tech_Mechanical => new("#F0C860", "gear-2", "gear-1", "gear-2") { Spin = 600, Lift = -700 },
            Element.Tech_Time => new("#FFE8A0", "hourglass", "dot", "dial") { Spin = -180, Lift = -200 },
            _ => new("#FFE8D0", "wisp", "spark", "slash") { PointsForward = true, Lift = -300 },
        };

    /// <summary>The attack of a combo, and the death of a hero.</summary>
    public static EffectStyle Combo(Order order) =>
        order switch
        {
            Order.Astral => new("#A090FF", "sigil", "star", "sigil")
            {
                Spin = 240,
                Lift = 60,
                Beam = ["beam"],
            },
            Order.Dread => new("#FF3C88", "skull", "bat", "skull")
            {
                Lift = 220,
                Smoke = "#140410",
                Beam = ["bolt-2", "bolt-3"],
            },
            Order.Mountain => new("#FF7828", "rock-1", "flame-3", "cracks")
            {
                Lift = 320,
                Smoke = "#301408",
                Beam = ["trail"],
            },
            Order.Nature => new("#70E858", "swirl", "leaf", "claws")
            {
                Spin = 360,
                Lift = -100,
                Beam = ["trail"],
            },
            Order.Storm => new("#50D0FF", "swirl", "drop", "splash")
            {
                Lift = -600,
                Smoke = "#28485C",
                Beam = ["bolt-1", "bolt-2", "bolt-3"],
            },
            Order.Tech => new("#FFD048", "dial", "gear-1", "dial")
            {
                Spin = 420,
                Lift = -600,
                Smoke = "#38301C",
                Beam = ["beam"],
            },
            _ => new("#F0E8FF", "star", "shard-1", "star")
            {
                Spin = 200,
                Lift = -400,
                Beam = ["beam"],
            },
        };

    /// <summary>All heals are mainly green, so that none is mistaken for an attack.</summary>
    public static EffectStyle Heal(Order order) =>
        order switch
        {
            Order.Astral => new("#A8F0D8", "heart", "star", "crescent") { Lift = 120 },
            Order.Dread => new("#B8E890", "heart", "wisp", "heart") { Lift = 160 },
            Order.Mountain => new("#C8F070", "heart", "shard-2", "shield") { Lift = 100 },
            Order.Nature => new("#70F070", "heart", "leaf", "leaf") { Lift = 90 },
            Order.Storm => new("#70F0D0", "heart", "bubble", "ring") { Lift = 180 },
            Order.Tech => new("#C0F088", "heart", "gear-1", "dial") { Lift = 110 },
            _ => new("#90F090", "heart", "spark", "plus") { Lift = 120 },
        };
}
