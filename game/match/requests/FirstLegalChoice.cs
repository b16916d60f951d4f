/// <summary>Answers every request with the first legal choice.</summary>
public class FirstLegalChoice : ISeatRules
{
    public virtual int DoSelectHero(PlayerState state, ICard card) => state.Owner.board.GetTarget(state.Owner).ID;

    public virtual SyncableSelection DoSelectCards(PlayerState state, CardSelectionRequest request, int ownerID) =>
        new(ownerID, Take(request, AnswerRules.Selectable(request)));

    public virtual SyncableSelection DoMoveCards(PlayerState state, MultiCardSelectionRequest request)
    {
        var cards = Take(request, [.. request.Cards.SelectMany(static list => list)]);
        return new SyncableSelection(AnswerRules.ListOf(request, cards), cards);
    }

    public virtual List<SyncableSelection> DoSelectBuffs(PlayerState state, BuffSelectionRequest request, int playerID)
    {
        var answer = new List<SyncableSelection>();
        var left = request.TargetValue;
        for (var target = 0; target < request.Targets.Count && left > 0; target++)
        {
            var picked = new List<int>();
            foreach (var card in Order(request.Cards[target]))
            {
                if (picked.Count == left)
                    break;
                picked.Add(card.ID);
                if (!AnswerRules.IsWithinLimits(request, target, picked))
                    picked.RemoveAt(picked.Count - 1);
            }
            if (picked.Count == 0)
                continue;
            answer.Add(new SyncableSelection(request.Targets[target], picked));
            left = request.IsMultiSelect ? left - picked.Count : 0;
        }
        return answer;
    }

    public virtual int DoSelectOption(PlayerState state, CardSelectionRequest request)
    {
        for (var option = 0; option < request.Options.Length; option++)
            if (AnswerRules.MayPress(request, option))
                return option;
        return 0;
    }

    public virtual ComboPaymentResult DoSelectComboPayment(
        PlayerState state,
        ICard card,
        List<ElementBits> cost,
        CardList cards,
        int numWildCards,
        Player.ComboFlags comboFlags
    )
    {
        var left = new List<ElementBits>(cost);
        var wild = numWildCards;
        var payment = CardAsset.OptimiseComboPayment(card, left, Order(cards), ref wild, comboFlags);
        if (left.Count > wild)
        {
            // Use the order in which the rules found that the hand can pay. In another, a combo could take an entry
            // that a later card needs.
            left = [.. cost];
            wild = numWildCards;
            payment = CardAsset.OptimiseComboPayment(card, left, [.. cards.Reverse()], ref wild, comboFlags);
        }
        return new ComboPaymentResult([.. payment.Select(static paid => paid.ID)], left.Count > wild);
    }

    public virtual Element DoSelectElement(PlayerState state, ICard card) => state.hero.Asset.Stat(0);

    public virtual CardCategory DoSelectCategory(PlayerState state, ICard card) => CardCategory.Attack;

    public virtual CardFamily DoSelectFamily(PlayerState state, ICard card) => CardFamily.None;

    /// <summary>Returns the cards in the order in which they are considered.</summary>
    protected virtual IReadOnlyList<ICard> Order(IReadOnlyList<ICard> cards) => cards;

    private List<int> Take(BaseCardSelectionRequest request, IReadOnlyList<ICard> selectable)
    {
        var picked = new List<int>();
        var value = 0;
        foreach (var card in Order(selectable))
        {
            if (value >= request.TargetValue)
                break;
            picked.Add(card.ID);
            value += request.Comparer == CardSelectionComparer.Type.ItemWeight ? CardAsset.Of(card).weight : 1;
        }
        return picked;
    }
}
