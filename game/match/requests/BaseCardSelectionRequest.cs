/// <summary>A question that shows cards and buttons.</summary>
public abstract partial class BaseCardSelectionRequest
{
    [Flags]
    public enum Label
    {
        None = 0,
        DragCardsHere = 1,
        TopBottomTo = 2,
        DiscardItems = 4,
        TopBottomFrom = 8,
        OpponentReveal = 16,
        Legend = 32,
    }

    public static readonly CustomDialogButton[] okButton = [CustomDialogButton.OK];

    /// <summary>The card that asks.</summary>
    public ICard Card { get; set; } = null!;

    public CardSelectionComparer.Type Comparer { get; set; }

    /// <summary>How many cards, or how much item weight, are wanted.</summary>
    public int TargetValue { get; set; }

    public CustomDialogButton[] Options { get; set; } = okButton;

    /// <summary>
    /// Bit n: button n may be pressed before the pick is complete. If there is nothing to pick, only these buttons work, or all if
    /// the mask is 0.
    /// </summary>
    public int OptionMask { get; set; }

    /// <summary>Bit n: card n may be picked.</summary>
    public int selectionMask { get; set; } = -1;

    public int Legend { get; set; }

    public Label Labels { get; set; }

    public CardSelectionType CardSelectionType { get; set; }

    public bool IsSelectable(int index) => (selectionMask & 1 << index) != 0;

    public void SetSelectable(IReadOnlyList<bool> flags)
    {
        selectionMask = 0;
        for (var i = 0; i < flags.Count; i++)
            if (flags[i])
                selectionMask |= 1 << i;
    }
}
