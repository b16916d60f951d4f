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
