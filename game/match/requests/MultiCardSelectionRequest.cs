/// <summary>A request to pick cards from one of several lists.</summary>
public sealed partial class MultiCardSelectionRequest : BaseCardSelectionRequest
{
    public MultiCardSelectionRequest() { }

    public MultiCardSelectionRequest(ICard card, int numToSelect, CustomDialogButton[] buttons, int mask, CardSelectionType type)
        : this(card, CardSelectionComparer.Type.Count, numToSelect, buttons, mask, type) { }

    public MultiCardSelectionRequest(
        ICard card,
        CardSelectionComparer.Type comparer,
        int target,
        CustomDialogButton[] buttons,
        int mask,
        CardSelectionType type
    )
    {
        Card = card;
        Comparer = comparer;
        TargetValue = target;
        Options = buttons;
        OptionMask = mask;
        CardSelectionType = type;
    }

    public IReadOnlyList<IReadOnlyList<ICard>> Cards { get; set; } = [];

    /// <summary>The cards are the asked player's own.</summary>
    public bool SelfSelection { get; set; }
}
