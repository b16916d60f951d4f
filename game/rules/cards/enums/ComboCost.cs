namespace CardData;

/// <summary>The least expensive combos that a change of cost reaches.</summary>
public enum ComboCost
{
    TwoAndAbove,
    ThreeAndAbove,
    FourOnly,
}
