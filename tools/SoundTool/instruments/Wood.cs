namespace Sounds;

/// <summary>Wooden percussion sounds. Every effect is built on them, so that all sound related.</summary>
public static class Wood
{
    /// <summary>The table top, heard below whatever is put on it.</summary>
    private static readonly Body Table = Material.Softwood.Slab(154, 1.37, 6);

    /// <summary>A small piece of hardwood set down: dry, short, with the table below it.</summary>
    public static float[] Click(double hertz, double strength, Random random)
    {
        var force = Body.Contact(0.0004 / (0.6 + 0.6 * strength), 0.5, random);
        return Material.Hardwood.Bar(hertz).Ring(force, 0.16).Plus(Table.Ring(force), gain: 0.1).Times(strength);
    }

    /// <summary>A knuckle or a peg on the table itself.</summary>
    public static float[] Knock(double hertz, double strength, Random random)
    {
        var force = Body.Contact(0.0011 / (0.6 + 0.6 * strength), 0.35, random);
        return Material.Softwood.Slab(hertz, 1.23, 5).Ring(force, 0.3).Plus(Table.Ring(force), gain: 0.5).Times(strength);
    }

    /// <summary>Felt on the table: hardly a tone, a small push of air.</summary>
    public static float[] Thud(double strength, Random random)
    {
        var force = Body.Contact(0.007, 0.25, random);
        return Table
            .Ring(force, 0.3)
            .Plus(Wave.Noise(0.12, random).LowPass(420).LowPass(420).Shaped(t => Math.Exp(-t * 60) * (1 - Math.Exp(-t * 900))), gain: 0.5)
            .Times(strength * 2.2);
    }

    /// <summary>One tooth of a ratchet: the pawl drops, bounces once and lies still.</summary>
    public static float[] Ratchet(double hertz, double strength, Random random)
    {
        var pawl = Material.Bone.Bar(hertz);
        var tick = pawl.Ring(Body.Contact(0.0002, 0.6, random), 0.12);
        return tick.Plus(pawl.Ring(Body.Contact(0.0003, 0.6, random), 0.1), 0.0045 + 0.002 * random.NextDouble(), 0.4)
            .Plus(Material.Hardwood.Bar(hertz * 0.41).Ring(Body.Contact(0.0006, 0.4, random), 0.1), 0.0005, 0.7)
            .Plus(Table.Ring(Body.Contact(0.001, 0.4, random), 0.12), gain: 0.25)
            .Times(strength);
    }
}
