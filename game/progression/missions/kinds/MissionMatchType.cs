using Tarvel.Infrastructure;

/// <summary>Counts the matches that the player finishes, or wins.</summary>
public sealed class MissionMatchType : MissionType
{
    public enum MatchResult
    {
        Play,
        Win,
    }

    public MissionOpponentType opponentType { get; init; }

    /// <summary>The order of the AI's hero. Only applies to <see cref="MissionOpponentType.AI"/>.</summary>
    public Order order { get; init; } = Order.Any;

    public MatchResult resultType { get; init; }

    public override int ConditionMetCount(MatchLeaveData matchLeaveData)
    {
        if (!matchLeaveData.hasMatchFinished || !opponentType.PresentIn(matchLeaveData))
            return 0;
        var asksForAI = opponentType == MissionOpponentType.AI && order != Order.None;
        if (asksForAI && !matchLeaveData.players.Exists(IsWantedAI))
            return 0;
        return resultType switch
        {
            MatchResult.Play => 1,
            MatchResult.Win when matchLeaveData.wasPlayerWinner => 1,
            _ => 0,
        };
    }

    public override IEnumerable<string> FindProblems()
    {
        if (order is Order.Any or Order.None)
            return opponentType.FindProblems();
        if (opponentType != MissionOpponentType.AI)
            return ["order applies only to the opponentType AI"];
        return CardsAsset.Instance.Any(HasWantedOrder) ? [] : [$"no AI has a hero of the order {order}"];
    }

    private bool IsWantedAI(LobbyPlayer player) => player.IsAIPlayer() && (order == Order.Any || HasWantedOrder(player.GetDeck()));

    private bool HasWantedOrder(IDeck? deck) => deck?.Hero.stats is [var firstElement, ..] && firstElement.ToOrder() == order;
}
