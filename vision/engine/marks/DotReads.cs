namespace Tarvel.Vision;

/// <summary>What one frame shows of the dots. Bit i stands for dot i. A dot in neither set is hidden or in doubt.</summary>
/// <param name="Ink">The dots that are there.</param>
/// <param name="Blank">The places where the paper is blank, or where a finger looks like blank paper.</param>
internal readonly record struct DotReads(ulong Ink, ulong Blank)
{
    public bool IsWhole => (Ink | Blank) == ulong.MaxValue;

    /// <summary>Whether every dot is clear and the check bits are right.</summary>
    public bool IsValidCode => IsWhole && MarkCode.IsValid(Ink);

    public bool IsClear(int dot) => (((Ink | Blank) >> dot) & 1) != 0;
}
