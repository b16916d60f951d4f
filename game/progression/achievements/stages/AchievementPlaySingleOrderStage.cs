/// <summary>Counts the matches in which the player played only cards of one order.</summary>
public sealed class AchievementPlaySingleOrderStage : AchievementMatchStage
{
    public AchievementPlaySingleOrderStage()
    {
        requiresWin = true;
        requiresCompleteGame = true;
    }

    public Order orderToPlay { get; init; } = Order.Any;

    protected override int Count(MatchLeaveData match) =>
        match.ListPlayedCards().All(played => played.Card.OrderMatches(orderToPlay)) ? 1 : 0;

    protected override IEnumerable<string> FindOwnProblems() =>
        PlayedCardFilter.PlayableCards.Any(card => card.OrderMatches(orderToPlay)) ? [] : [$"no card is of the order {orderToPlay}"];
}
