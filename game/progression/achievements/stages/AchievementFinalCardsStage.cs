/// <summary>Counts the matches that the player ends with exactly a certain number of cards in one place.</summary>
public sealed class AchievementFinalCardsStage : AchievementMatchStage
{
    public AchievementFinalCardsStage() => requiresCompleteGame = true;

    public int remainingCardsRequired { get; init; }

    public CardLocation cardLocation { get; init; } = CardLocation.Deck;

    protected override int Count(MatchLeaveData match) =>
        GetFinalCards(match) is >= 0 and var cards && cards == remainingCardsRequired ? 1 : 0;

    protected override IEnumerable<string> FindOwnProblems() =>
        GetFinalCards(new MatchLeaveData()) is null || remainingCardsRequired < 0
            ? [$"no match ends with {remainingCardsRequired} cards in {cardLocation}"]
            : [];

    private int? GetFinalCards(MatchLeaveData match) =>
        cardLocation switch
        {
            CardLocation.Deck => match.finalCardsInDeck,
            CardLocation.Discard => match.finalCardsInDiscard,
            CardLocation.Hand => match.finalCardsInHand,
            CardLocation.BuffLane => match.finalBuffsInPlay,
            _ => null,
        };
}
