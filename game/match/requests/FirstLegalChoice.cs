/// <summary>Answers every question with the first thing that may be answered.</summary>
public class FirstLegalChoice : ISeatRules
{
    public virtual int DoSelectHero(PlayerState state, ICard card) => state.Owner.board.GetTarget(state.Owner).ID;

    public virtual SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID) => new(ownerID, Take(request, AnswerRules.Selectable(request)));

    public virtual SyncableSelection DoMoveCards(PlayerState state, MultiCardSelectionRequest request)
    {
        var cards = Take(request, [.. Order(request.Cards.SelectMany(static list => list))]);
        return new SyncableSelection(AnswerRules.ListOf(request, new SyncableSelection(0, cards)), cards);
    }

    public virtual List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID)
    {
        var answer = new List<SyncableSelection>();
        var left = request.TargetValue;
        for (var target = 0; target < request.Targets.Count && left > 0; target++)
        {
            var cards = new List<ICard>();
            foreach (var card in Order(request.Cards[target]))
                if (cards.Count < left && AnswerRules.IsWithinLimits(request, target, [.. cards, card])) cards.Add(card);
            if (cards.Count == 0) continue;
            answer.Add(new SyncableSelection(request.Targets[target], [.. cards.Select(static card => card.ID)]));
            left = request.IsMultiSelect ? left - cards.Count : 0;
        }
        return answer;
    }

    public virtual int DoSelectOption(PlayerState state, CardSelectionRequest request)
    {
        for (var option = 0; option < request.Options.Length; option++)
            if (AnswerRules.MayPress(request, option)) return option;
        return 0;
    }

    public virtual ComboPaymentResult DoSelectComboPayment(PlayerState state, ICard card, List<ElementBits> cost, CardList cards, int numWildCards, Player.ComboFlags comboFlags)
    {
        var payment = CardAsset.OptimiseComboPayment(card, cost, [.. Order(cards)], ref numWildCards, comboFlags);
        return new ComboPaymentResult([.. payment.Select(static paid => paid.ID)], cost.Count > numWildCards);
    }

    public virtual Element DoSelectElement(PlayerState state, ICard card) => state.hero.Asset.Stat(0);

    public virtual CardCategory DoSelectCategory(PlayerState state, ICard card) => CardCategory.Attack;

    public virtual CardFamily DoSelectFamily(PlayerState state, ICard card) => CardFamily.None;

    /// <summary>Which card comes first.</summary>
    protected virtual IEnumerable<ICard> Order(IEnumerable<ICard> cards) => cards;

    private List<int> Take(BaseCardSelectionRequest request, List<ICard> selectable)
    {
        var cards = new List<ICard>();
        foreach (var card in Order(selectable))
        {
            if (CardSelectionComparer.Compare(cards, request.Comparer, request.TargetValue)) break;
            cards.Add(card);
        }
        return [.. cards.Select(static card => card.ID)];
    }
}
