/// <summary>The judgement that answers for a seat that does not, and for all of them while an AI tries a move.</summary>
public interface ISeatRules
{
    int DoSelectHero(PlayerState state, ICard card);

    SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID);

    /// <summary>The answer's number is that of the list.</summary>
    SyncableSelection DoMoveCards(PlayerState state, MultiCardSelectionRequest request);

    List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID);

    int DoSelectOption(PlayerState state, CardSelectionRequest request);

    ComboPaymentResult DoSelectComboPayment(
        PlayerState state,
        ICard card,
        List<ElementBits> cost,
        CardList cards,
        int numWildCards,
        Player.ComboFlags comboFlags
    );

    Element DoSelectElement(PlayerState state, ICard card);

    CardCategory DoSelectCategory(PlayerState state, ICard card);

    CardFamily DoSelectFamily(PlayerState state, ICard card);
}
