/// <summary>Counts the plays of certain cards, or the matches in which none of them was played.</summary>
public sealed class AchievementCardStage : AchievementMatchStage
{
    public CardType cardType { get; init; } = CardType.Any;

    public CardCategory cardCategory { get; init; } = CardCategory.Any;

    public ElementBits element { get; init; } = ElementBits.Any;

    /// <summary>Only applies if <see cref="cardType"/> is <see cref="CardType.Combo"/> and <see cref="doNotPlay"/> is false.</summary>
    public MissionCardType.ComboCost comboCost { get; init; }

    /// <summary>If true, the type, the category and the element are each forbidden, unless they are Any.</summary>
    public bool doNotPlay { get; init; }

    private PlayedCardFilter Filter => new(cardType, cardCategory, element, comboCost);

    protected override int Count(MatchLeaveData match)
    {
        if (!doNotPlay)
            return Filter.CountPlays(match);
        var playedCards = match.ListPlayedCards().Select(static played => played.Card).ToList();
        return playedCards.Count > 0 && !playedCards.Exists(IsForbidden) ? 1 : 0;
    }

    protected override IEnumerable<string> FindOwnProblems()
    {
        if (!doNotPlay)
            return Filter.FindProblems();
        return PlayedCardFilter.PlayableCards.All(IsForbidden) ? ["every card is forbidden"] : [];
    }

    private bool IsForbidden(CardAsset card) =>
        (cardType != CardType.Any && card.TypeMatches(cardType))
        || (cardCategory != CardCategory.Any && card.CategoryMatches(cardCategory))
        || (element != ElementBits.Any && card.ElementMatches(element));
}
