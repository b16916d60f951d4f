/// <summary>Answers a match's requests with the choices of <see cref="AIController"/>.</summary>
public sealed class AIRules : ISeatRules
{
    public int DoSelectHero(PlayerState state, ICard card) => AIController.DoSelectHero(state, card);

    public SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID) =>
        AIController.DoSelectCards(state, request, ownerID);

    public SyncableSelection DoMoveCards(PlayerState state, MultiCardSelectionRequest request) => AIController.DoMoveCards(state, request);

    public List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID) =>
        AIController.DoSelectBuffs(state, request, playerID);

    public int DoSelectOption(PlayerState state, CardSelectionRequest request) => AIController.DoSelectOption(state, request);

    public ComboPaymentResult DoSelectComboPayment(
        PlayerState state,
        ICard card,
        List<ElementBits> cost,
        CardList cards,
        int numWildCards,
        Player.ComboFlags comboFlags
    ) => AIController.DoSelectComboPayment(state, card, cost, cards, numWildCards, comboFlags);

    public Element DoSelectElement(PlayerState state, ICard card) => AIController.DoSelectElement(state);

    public CardCategory DoSelectCategory(PlayerState state, ICard card) => AIController.DoSelectCategory(state);

    public CardFamily DoSelectFamily(PlayerState state, ICard card) => AIController.DoSelectFamily(state);
}
