using Newtonsoft.Json;
using Tarvel.Infrastructure;

/// <summary>One step of an achievement. Each subclass counts one kind of fact, and returns 0 for the others.</summary>
[JsonConverter(typeof(AssetKindConverter<AchievementStage>))]
public class AchievementStage
{
    /// <summary>For authors. Profiles refer to a stage by its position.</summary>
    public int id { get; init; }

    public int targetProgress { get; init; } = 1;

    public AchievementTier tier { get; init; }

    public MissionReward[] rewards { get; init; } = [];

    public int points => AchievementSystemData.Instance.tierValues[(int)tier];

    public Color tierCol => AchievementSystemData.Instance.tierCols[(int)tier];

    /// <summary>How much one match adds to the progress.</summary>
    public virtual int ConditionMetCount(MatchLeaveData matchLeaveData) => 0;

    /// <summary>No stage counts opened payouts yet.</summary>
    public virtual int ConditionMetCount(PayoutAsset openedPayout) => 0;

    /// <summary>The progress that the player's cards amount to.</summary>
    public virtual int ConditionMetCount(CardLibraryServer cardLibrary) => 0;

    /// <summary>How much the player's new levels add to the progress.</summary>
    public virtual int ConditionMetCount(AchievementXPData xpData) => 0;

    /// <summary>The progress that the player's achievements amount to.</summary>
    public virtual int ConditionMetCount(IEnumerable<Achievement> achievements) => 0;

    /// <summary>The progress that the player's unlocks amount to.</summary>
    public virtual int ConditionMetCount(IEnumerable<PayoutAsset> unlocks) => 0;

    /// <summary>For the content check: lists the reasons why the target could never be reached.</summary>
    public virtual IEnumerable<string> FindProblems() => ["this kind counts nothing"];

    protected IEnumerable<string> CheckTargetAgainst(int existingCount) =>
        targetProgress <= existingCount ? [] : [$"targetProgress is {targetProgress}, but only {existingCount} exist"];
}
