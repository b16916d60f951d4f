/// <summary>Why a player is given an AI for an opponent.</summary>
public enum MatchmakingAIType
{
    LowWinRate,
    LongQueueTime,
}

/// <summary>The AI profiles, from AIProfiles.json.</summary>
public sealed class AIProfiles : ScriptableConfig<AIProfiles, AIProfile>
{
    private const float EasyRanking = 0.4f;
    private const float NormalRanking = 0.6f;

    public enum AIProfileIndex
    {
        Default,
        LongQueue_Easy,
        LongQueue_Normal,
        LongQueue_Hard,
        LowWinRate_Easy,
        LowWinRate_Normal,
    }

    public AIProfile this[AIProfileIndex index] => data[(int)index];

    /// <param name="ranking">The average rating of the lobby's players, 0 to 1.</param>
    public AIProfile GetProfile(MatchmakingAIType type, float ranking) =>
        this[
            type switch
            {
                MatchmakingAIType.LowWinRate => ranking <= NormalRanking
                    ? AIProfileIndex.LowWinRate_Easy
                    : AIProfileIndex.LowWinRate_Normal,
                MatchmakingAIType.LongQueueTime => ranking <= EasyRanking ? AIProfileIndex.LongQueue_Easy
                : ranking <= NormalRanking ? AIProfileIndex.LongQueue_Normal
                : AIProfileIndex.LongQueue_Hard,
                _ => AIProfileIndex.Default,
            }
        ];

    public AIProfile GetPracticeProfile() => this[AIProfileIndex.Default];

    public AIProfile GetDisconnectProfile() => this[AIProfileIndex.LongQueue_Hard];
}
