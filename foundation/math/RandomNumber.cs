using System.Numerics;

namespace Tarvel;

/// <summary>The random generator that all matches of a world share. A simulation brings a <see cref="RandomEntry"/> of its own.</summary>
public static class RandomNumber
{
    public enum Section
    {
        Generic = 0,
        ItemPassive = 1,
        NUM_INDICIES = 2,
    }

    private sealed class Sections
    {
        public readonly RandomEntry[] m_RandomEntries = [new(), new()];
    }

    /// <summary>Returns one of the streams, for a caller that keeps it for a whole match.</summary>
    public static RandomEntry Entry(Section section = Section.Generic) => World.Current.Get<Sections>().m_RandomEntries[(int)section];

    /// <summary>Makes sure that the streams exist; never seeds them again.</summary>
    public static void Init() => Entry(Section.Generic);

    public static int Range(int MinValue, int MaxValue, Section _Section = Section.Generic) => Entry(_Section).Range(MinValue, MaxValue);

    public static float Range(float MinValue, float MaxValue, Section _Section = Section.Generic) =>
        Entry(_Section).Range(MinValue, MaxValue);

    public static int IntValue(Section _Section = Section.Generic) => Entry(_Section).IntValue();

    public static float FloatValue(Section _Section = Section.Generic) => Entry(_Section).FloatValue();

    /// <summary>A direction of length 1.</summary>
    public static Vector3 InsideUnitSphere(Section _Section = Section.Generic)
    {
        var a = Range(-180f, 180f, _Section) * (MathF.PI / 180);
        var b = Range(-180f, 180f, _Section) * (MathF.PI / 180);
        return new Vector3(MathF.Sin(b) * MathF.Cos(a), -MathF.Sin(a), MathF.Cos(b) * MathF.Cos(a));
    }

    public static int Seed(Section _Section = Section.Generic) => Entry(_Section).Seed;

    public static void SetSeed(int Seed, Section _Section = Section.Generic) => Entry(_Section).Setseed(Seed);
}
