/// <summary>How an AI weighs things.</summary>
public sealed partial class AIProfile
{
    public float m_BuffRemovalPower_Offence { get; init; } = 1;

    public float m_BuffRemovalPower_Defence { get; init; } = 1;

    public float m_BuffRemovalPower_Utility { get; init; } = 1;
}
