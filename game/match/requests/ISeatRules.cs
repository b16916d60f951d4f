/// <summary>Answers requests for a seat that does not answer, and for all seats during an AI's trial.</summary>
public interface ISeatRules
{
    int DoSelectHero(PlayerState state, ICard card);

    SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID);

    /// <summary>Picks cards from one of several lists. The answer's id is the index of that list.</summary>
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
