/// <summary>The wording of the line in which a dialog says what it wants.</summary>
public static class Questions
{
    /// <summary>For example "Choose 1 card" or "Choose up to 3 buffs".</summary>
    public static string Choose(int count, string noun, bool mayBeFewer) =>
        $"Choose {(mayBeFewer ? "up to " : "")}{count} {noun}{(count == 1 ? "" : "s")}";
}
