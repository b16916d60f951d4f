namespace CardData;

public enum CustomDialogButton
{
    None,
    OK,
    CANCEL,
    YES,
    NO,
    DrawTwoCards,
    KeepComboPayment,
    ShuffleDeck,
    ReplaceCards,
    Reveal,
    Hand,
    Deck,
    Discard,
    Forwards,
    Backwards,
    PlayCard,
    DrawThisCard,
    DrawFromTop,
    Buff,
    Item,
}
