/// <summary>The purpose of a request, by which the AI chooses. It is not sent to clients.</summary>
public enum CardSelectionType
{
    None,
    RemoveBuff,
    ReturnBuff,
    RestartBuff,
    RotateForwards,
    RotateBackwards,
    RotateToLast,
    RotateChoice,
    RemoveItem,
    RemoveItemWeight,
    BuffCornerHigh,
    BuffCornerLow,
    CardAIHigh,
    CardAILow,
    SwapBuff,
    TriggerEffect,
    MoveBuffIntoPlay,
    MoveFromHand,
    MoveFromDeckOrDiscard,
    MoveItemIntoPlay,
    EmptyDeck,
}

/// <summary>Decides whether a selection is complete.</summary>
public static class CardSelectionComparer
{
    public enum Type
    {
        Count,
        ItemWeight,
    }

    public static bool Compare(IReadOnlyList<ICard> cards, Type type, int target) =>
        type switch
        {
            Type.Count => cards.Count >= target,
            Type.ItemWeight => cards.Sum(static card => CardAsset.Of(card).weight) >= target,
            _ => false,
        };
}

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

    /// <summary>Bit n: button n may be pressed at any time. The others wait until the pick is complete.</summary>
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

/// <summary>A request to pick from one list of cards, or only to press a button.</summary>
public sealed partial class CardSelectionRequest : BaseCardSelectionRequest
{
    public CardSelectionRequest() { }

    public CardSelectionRequest(ICard card, int numToSelect, CardSelectionType type)
        : this(card, CardSelectionComparer.Type.Count, numToSelect, type) { }

    /// <param name="isOptional">The pick may be left short.</param>
    public CardSelectionRequest(ICard card, int numToSelect, bool isOptional, CardSelectionType type)
        : this(card, numToSelect, okButton, isOptional ? 1 : 0, type) { }

    public CardSelectionRequest(ICard card, int numToSelect, CustomDialogButton[] buttons, int mask, CardSelectionType type)
        : this(card, CardSelectionComparer.Type.Count, numToSelect, buttons, mask, type) { }

    public CardSelectionRequest(ICard card, CardSelectionComparer.Type comparer, int target, CardSelectionType type)
        : this(card, comparer, target, okButton, 0, type) { }

    public CardSelectionRequest(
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
        Labels = Label.DragCardsHere;
    }

    public IReadOnlyList<ICard> Cards { get; set; } = [];
}

/// <summary>A request to pick cards from one of several lists. The answer's button identifies the list.</summary>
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
