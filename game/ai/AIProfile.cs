/// <summary>The weights by which an AI scores its moves. The defaults give an average opponent.</summary>
public sealed class AIProfile : Asset
{
    /// <summary>Added to the score of every action.</summary>
    public float m_ActionValueAddition { get; init; }

    public float m_BestActionMultiplier { get; init; } = 1;

    /// <summary>The AI only chooses among this many of the best actions.</summary>
    public int m_LimitChoicesToTopX { get; init; } = 99;

    /// <summary>The share of the total score from which the best action is always played, without a random choice.</summary>
    public float m_PlayIfDominantThreshold { get; init; } = 1;

    /// <summary>How much the score of drawing drops as the available damage approaches the opponent's health.</summary>
    public float m_ExactKillPassReduction { get; init; } = 1.5f;

    public float m_MaxPassReduction { get; init; } = 2;

    public float m_SmoothAbilityMod { get; init; } = 2;

    public float m_HeroAbilityAdjustment { get; init; } = -0.5f;

    /// <summary>The bonus for healing a hero that is close to death.</summary>
    public float m_HealthGainMult { get; init; } = 6;

    public float m_HealthLossMult { get; init; } = 2.5f;

    public float m_AttackAddition { get; init; }

    public float m_DefendAddition { get; init; }

    /// <summary>The score of a buff that would do nothing.</summary>
    public float m_BadChoiceFallback { get; init; } = 0.5f;

    public float m_BuffRemovalPower_Offence { get; init; } = 1.3f;

    public float m_BuffRemovalPower_Defence { get; init; } = 1;

    public float m_BuffRemovalPower_Utility { get; init; } = 1;

    public float m_MaxBuffHealthAddition_Offence { get; init; } = 5;

    public float m_MaxBuffHealthAddition_Defence { get; init; } = 5;

    public float m_IsAlreadyOptimalAddition { get; init; }

    public float m_MadeOthersOptimalAddition { get; init; }

    public float m_NonOptimalReduction { get; init; } = 1;

    public float m_NonOptimalMinScore { get; init; } = 0.25f;
}
