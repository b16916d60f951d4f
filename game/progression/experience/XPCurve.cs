/// <summary>How much experience each level takes.</summary>
public sealed class XPCurve : Asset
{
    /// <summary>
    /// Entry k is the experience needed to go through level k. Entry 0 is unused, and the last one holds for all later levels.
    /// </summary>
    public uint[] levelXP = [];

    private long[]? levelBoundaries;

    /// <summary>Entry k is the total experience at which level k + 1 starts.</summary>
    private long[] Boundaries => levelBoundaries ??= CalculateBoundaries();

    /// <summary>Negative experience gives level 0.</summary>
    public int CalculateLevelWithRemainder(int xp, out int remainingXP)
    {
        remainingXP = xp;
        var level = Array.FindLastIndex(Boundaries, start => xp >= start) + 1;
        if (level == 0)
            return 0;

        remainingXP = (int)(xp - Boundaries[level - 1]);
        if (level < levelXP.Length || levelXP[^1] == 0)
            return level;
        var extraLevels = (int)(remainingXP / levelXP[^1]);
        remainingXP = (int)(remainingXP % levelXP[^1]);
        return level + extraLevels;
    }

    public int CalculateLevel(int xp) => CalculateLevelWithRemainder(xp, out _);

    /// <summary>The total experience at which a level starts.</summary>
    public int GetXPStartForLevel(int level)
    {
        var lastListedLevel = levelXP.Length;
        var start = level <= lastListedLevel ? Boundaries[level - 1] : Boundaries[^1] + ((long)levelXP[^1] * (level - lastListedLevel));
        return int.CreateSaturating(start);
    }

    /// <summary>The experience needed to go through a level.</summary>
    public int GetXPRangeForLevel(int level) => level < 1 ? 0 : (int)levelXP[Math.Min(level, levelXP.Length - 1)];

    public int GetXPTotal(XPLevel xpLevel) => GetXPStartForLevel(xpLevel.level) + xpLevel.overflowXP;

    public int GetXPDiff(XPLevel before, XPLevel after) => GetXPTotal(after) - GetXPTotal(before);

    private long[] CalculateBoundaries()
    {
        var boundaries = new long[levelXP.Length];
        for (var level = 1; level < boundaries.Length; level++)
            boundaries[level] = boundaries[level - 1] + levelXP[level];
        return boundaries;
    }
}
