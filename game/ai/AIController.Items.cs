public partial class AIController
{
    /// <param name="total">The sum of what the picked items are worth.</param>
    public static SyncableSelection _DoSelectCardsForMoveItemIntoPlay(
        PlayerState owner,
        CardList candidates,
        int targetValue,
        out float total
    )
    {
        var scores = new List<AICardScore>();
        foreach (var item in candidates)
        {
            var element = ElementOf(item);
            var score = Usefulness(owner, item);
            if (!owner.HasAccessToElement(element))
                score += 3 * Count(owner, MoveFrom.Hand, element) + Count(owner, MoveFrom.Deck, element);
            scores.Add(new AICardScore(owner.Owner.ID, item, score));
        }
        var picked = new ScoredPick(scores, RandomOf(owner)).Take(targetValue);
        total = picked.Sum(static pick => pick.m_Score);
        return Answer(owner, picked);
    }

    /// <summary>Chooses an item to remove: the least valuable own item, or the opponent's most valuable one.</summary>
    public static SyncableSelection _DoSelectCardsForRemoveItem(
        PlayerState owner,
        CardList candidates,
        int targetValue,
        CardSelectionType type,
        bool selfSelection
    )
    {
        var scores = new List<AICardScore>();
        foreach (var item in candidates)
            scores.Add(new AICardScore(owner.Owner.ID, item, selfSelection ? ScoreOwnItem(owner, item) : ScoreOpposingItem(owner, item)));
        var pick = new ScoredPick(scores, RandomOf(owner))
        {
            LowestFirst = selfSelection,
            Cost = type == CardSelectionType.RemoveItemWeight ? static item => item.Asset.weight : static _ => 1,
        };
        return Answer(owner, pick.Take(targetValue));
    }

    /// <summary>
    /// Scores how much the owner needs an item. The weights are so far apart that each term only breaks ties of the larger ones.
    /// </summary>
    private static float ScoreOwnItem(PlayerState owner, CardInPlay item)
    {
        var element = ElementOf(item);
        var inHand = Count(owner, MoveFrom.Hand, element);
        var inDeck = Count(owner, MoveFrom.Deck, element);
        var buffs = BuffsOf(owner, element);
        var isExpendable =
            owner.HeroHasAccessToElementOrOrder(element, Order.None) || inHand + inDeck + buffs.Count == 0 || SameItems(owner, element) < 2;
        var isBare = item is { HasEffects: false, HasAbility: false };
        var score = -100f * item.Asset.weight;
        if (isExpendable)
            score -= 500000;
        if (isBare)
            score -= 50000;
        else if (isExpendable)
            score -= 1000 * Usefulness(owner, item);
        return isExpendable
            ? score
            : score + 1000 * (inDeck + inHand + buffs.Count(static buff => buff.AIValue > 0)) + Count(owner, MoveFrom.Discard, element);
    }

    private static float ScoreOpposingItem(PlayerState owner, CardInPlay item)
    {
        var element = ElementOf(item);
        var score = (item.HasAbility ? 50f : 0) + (item.HasEffects ? 20 : 0);
        if (SameItems(owner, element) == 0 || owner.HeroHasAccessToElementOrOrder(element, Order.None))
            return score;
        var buffs = BuffsOf(owner, element).Sum(static buff => buff.AIValue);
        return score + 10000 * buffs + (buffs > 0 ? 0 : 100 * Count(owner, MoveFrom.Discard, element));
    }

    /// <summary>Scores defensive items higher at low health, and offensive items at high health.</summary>
    private static float Usefulness(PlayerState owner, CardInPlay item) =>
        (Board.maxHealth - owner.health) * item.Asset.m_Defence / 3.5f + owner.health * item.Asset.m_Offence / 7;

    /// <summary>
    /// Returns the element that an item gives access to. An effect may put other cards among the items; those give their own
    /// element.
    /// </summary>
    private static Element ElementOf(CardInPlay item) => item.Asset.stats is [var element, ..] ? element : item.Asset.element;

    private static int SameItems(PlayerState owner, Element element) => owner.m_Items.Count(item => item.Asset.ElementMatches(element));
}
