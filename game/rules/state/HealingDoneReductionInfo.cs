/// <summary>Which card has reduced the healing done already, so that it does not reduce the healing received too.</summary>
public readonly record struct HealingDoneReductionInfo(Player m_Who, CardInPlay m_Card);
