/// <summary>An ability that was used this turn.</summary>
public readonly record struct AbilityUseInfo(CardInPlay m_Card, CardCategory m_AbilityType, bool m_FromEffect);
