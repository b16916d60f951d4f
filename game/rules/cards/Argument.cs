/// <summary>How an argument of an effect, a trigger or a condition lies in its bytes.</summary>
internal enum ArgumentKind
{
    /// <summary>One byte: a number, a yes or no, or a word.</summary>
    Plain,

    /// <summary>Two bytes: a number, or the value of the card's corner with all that raises corners.</summary>
    Amount,

    /// <summary>The corner's value, without any corner increases.</summary>
    BareAmount,

    /// <summary>Two bytes: less than, greater than or equal, and to what.</summary>
    Comparison,

    /// <summary>Two bytes: one or two elements, taken together.</summary>
    Elements,

    /// <summary>An element, but any of them while the byte before it says "combos".</summary>
    ElementUnlessCombo,
}

/// <summary>
/// One named argument. The same description reads content, checks it, explains it and decodes it in a match.
/// </summary>
/// <param name="Nothing">What it holds when content does not name it; an argument without one must be named.</param>
/// <param name="OtherSlot">The byte that is added to an amount from a corner, or that compares with the player's own count.</param>
internal sealed record Argument(string Name, Type Type, int Slot, ArgumentKind Kind, int? Nothing, int OtherSlot = -1)
{
    /// <summary>The byte of what a comparison compares with.</summary>
    public int ReferenceSlot { get; init; }

    /// <summary>Where a decoded effect keeps it.</summary>
    public EffectField Field { get; init; }
}
