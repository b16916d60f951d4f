/// <summary>Counts the plays of cards that pass a filter.</summary>
public sealed class MissionCardType : MissionType
{
    [Flags]
    public enum ComboCost
    {
        SingleOrder2 = 1,
        SingleOrder3 = 2,
        SingleOrder4 = 4,
        CrossCombo2 = 8,
    }

    public MissionOpponentType opponentType { get; init; }

    public CardType cardType { get; init; } = CardType.Any;

    public CardCategory cardCategory { get; init; } = CardCategory.Any;

    public ElementBits element { get; init; } = ElementBits.Any;

    /// <summary>Only applies if <see cref="cardType"/> is <see cref="CardType.Combo"/>.</summary>
    public ComboCost comboCost { get; init; }

    private PlayedCardFilter Filter => new(cardType, cardCategory, element, comboCost);

    public static ComboCost GetComboType(CardAsset card) =>
        card switch
        {
            { IsCrossOrderCombo: true } => ComboCost.CrossCombo2,
            { CostInCards: 2 } => ComboCost.SingleOrder2,
            { CostInCards: 3 } => ComboCost.SingleOrder3,
            _ => ComboCost.SingleOrder4,
        };

    public override int ConditionMetCount(MatchLeaveData matchLeaveData) =>
        opponentType.PresentIn(matchLeaveData) ? Filter.CountPlays(matchLeaveData) : 0;

    public override IEnumerable<string> FindProblems() => [.. opponentType.FindProblems(), .. Filter.FindProblems()];
}
