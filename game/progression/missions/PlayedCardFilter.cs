/// <summary>Selects the played cards that count towards a mission or an achievement.</summary>
/// <param name="comboCost">Only applies if <paramref name="cardType"/> is <see cref="CardType.Combo"/>.</param>
public readonly struct PlayedCardFilter(
    CardType cardType,
    CardCategory cardCategory,
    ElementBits element,
    MissionCardType.ComboCost comboCost
)
{
    /// <summary>The cards that a player can own and play from their hand.</summary>
    public static IEnumerable<CardAsset> PlayableCards =>
        CardsAsset.Instance.AllCards.Where(static card => card.IsCollectable() && !card.IsHero);

    public bool Accepts(CardAsset card)
    {
        var hasComboCost = cardType != CardType.Combo || comboCost.HasFlag(MissionCardType.GetComboType(card));
        return hasComboCost && card.TypeMatches(cardType) && card.CategoryMatches(cardCategory) && card.ElementMatches(element);
    }

    public int CountPlays(MatchLeaveData match)
    {
        var count = 0;
        foreach (var (card, plays) in match.ListPlayedCards())
        {
            if (Accepts(card))
                count += plays;
        }
        return count;
    }

    /// <summary>For the content check.</summary>
    public IEnumerable<string> FindProblems()
    {
        if (cardType == CardType.Combo && comboCost == 0)
            return ["comboCost is not set, so no combo counts"];
        return PlayableCards.Any(Accepts) ? [] : ["no card that a player can own passes the filter"];
    }
}
