/// <summary>How an AI weighs things. What a new profile holds is the middle of the road.</summary>
public sealed class AIProfile : Asset
{
    /// <summary>Its liking for doing anything at all.</summary>
    public float m_ActionValueAddition { get; init; }

    public float m_BestActionMultiplier { get; init; } = 1;

    /// <summary>It never takes an action that more others beat.</summary>
    public int m_LimitChoicesToTopX { get; init; } = 99;

    /// <summary>The share of the total score from which the best action is always played, without a random choice.</summary>
    public float m_PlayIfDominantThreshold { get; init; } = 1;

    /// <summary>The closer its moves come to a kill, the less it likes to draw instead.</summary>
    public float m_ExactKillPassReduction { get; init; } = 1.5f;

    public float m_MaxPassReduction { get; init; } = 2;

    public float m_SmoothAbilityMod { get; init; } = 2;

    public float m_HeroAbilityAdjustment { get; init; } = -0.5f;

    /// <summary>What healing is worth beyond its amount to a hero close to death.</summary>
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
