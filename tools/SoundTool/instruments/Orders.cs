namespace Sounds;

/// <summary>One instrument for each order of cards, each played with one hand at the table.</summary>
public static class Orders
{
    /// <summary>Astral: a glass bell, touched with a soft stick.</summary>
    public static float[] GlassBell(double hertz, double strength, double seconds = 2.4) =>
        Material.Glass.Bowl(hertz).Ring(Body.Contact(0.0004 - 0.0002 * strength), seconds).FadedOut(seconds * 0.3).Times(strength);

    /// <summary>Dread: a plate of iron under a bow.</summary>
    public static float[] BowedIron(double hertz, double strength, double seconds, Random random)
    {
        // A bow at a quarter of its length pulls the plate into its second mode, and flattens it, low tones most.
        var sharper = Math.Pow(2, (18 + 41 * Math.Pow(110 / hertz, 1.3)) / 1200);
        var plate = Material.Iron.Bar(hertz * sharper / 2.756);
        return plate
            .Bowed(
                seconds + 0.6,
                t => 0.2 * Math.Min(1, 0.3 + t / (0.3 * seconds)),
                t => t < seconds * 0.85 ? 0.002 : 0,
                random,
                position: 0.25
            )
            .HighPass(90)
            .Shaped(t => Math.Min(1, t / (0.6 * seconds)))
            .FadedOut(0.55)
            .Times(strength * 0.6);
    }

    /// <summary>Mountain: stones that knock against each other.</summary>
    public static float[] Stone(double hertz, double strength, Random random) =>
        Material.Stone.Slab(hertz, 1.31 + 0.1 * random.NextDouble(), 6).Ring(Body.Contact(0.0003, 0.8, random), 0.4).Times(strength);

    /// <summary>Nature: a marimba.</summary>
    public static float[] Marimba(double hertz, double strength, Random random, double soft = 1)
    {
        var contact = soft * 0.0008 * Math.Pow(293 / hertz, 0.6) / (0.55 + 0.6 * strength);
        return Material
            .Rosewood.CarvedBar(hertz)
            .Ring(Body.Contact(contact, 0.15, random))
            .Plus(Material.Hardwood.Bar(Math.Min(1100, hertz * 3.1)).Ring(Body.Contact(0.0009 * soft, 0.4, random), 0.1), gain: 0.1)
            .FadedOut(0.05)
            .Times(strength);
    }

    /// <summary>Storm: a gust that rises to its strongest tone and sinks.</summary>
    public static float[] Gust(double seconds, double lowest, double highest, double width, Random random, double crest = 0.45) =>
        Wave.Noise(seconds, random)
            .Swept(t => lowest * Math.Pow(highest / lowest, Swell(t / seconds, crest)), width)
            .Shaped(t => Math.Pow(Swell(t / seconds, crest), 1.6));

    /// <summary>Tech: a tongue of brass on a small box, plucked with a nail.</summary>
    public static float[] BrassTongue(double hertz, double strength, Random random, double seconds = 1.6) =>
        Material
            .ThinBrass.Tongue(hertz)
            .Ring(Body.Contact(0.0002, 0.3, random), seconds)
            .Plus(Material.Hardwood.Bar(640).Ring(Body.Contact(0.0012, 0.4, random), 0.12), gain: 0.12)
            .FadedOut(seconds * 0.4)
            .Times(strength);

    private static double Swell(double part, double crest) =>
        part < crest
            ? 0.5 - 0.5 * Math.Cos(Math.PI * part / crest)
            : 0.5 + 0.5 * Math.Cos(Math.PI * Math.Min(1, (part - crest) / (1 - crest)));
}
