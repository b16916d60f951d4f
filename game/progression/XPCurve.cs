/// <param name="level">From 1 on.</param>
/// <param name="overflowXP">Gathered since the level began.</param>
public readonly record struct XPLevel(int level, int overflowXP);

/// <summary>How much experience each level takes.</summary>
public sealed class XPCurve : Asset
{
    /// <summary>By level, so the first entry is of no use. The last one holds for all levels beyond.</summary>
    public uint[] levelXP = [];

    public int GetXPRangeForLevel(int level) => level < 1 ? 0 : (int)levelXP[Math.Min(level, levelXP.Length - 1)];
}
