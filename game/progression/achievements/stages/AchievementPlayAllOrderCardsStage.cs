/// <summary>Counts the matches in which the player played cards of all six orders.</summary>
public sealed class AchievementPlayAllOrderCardsStage : AchievementMatchStage
{
    public AchievementPlayAllOrderCardsStage() => requiresWin = true;

    protected override int Count(MatchLeaveData match)
    {
        var playedOrders = match.ListPlayedCards().SelectMany(static played => GetOrders(played.Card));
        return OrderXPDictionary.qualifyingOrders.Except(playedOrders).Any() ? 0 : 1;
    }

    private static Order[] GetOrders(CardAsset card) =>
        card switch
        {
            { IsAction: true } => [card.element.ToOrder()],
            { IsCombo: true } => [card.order1, card.order2],
            _ => [],
        };
}
