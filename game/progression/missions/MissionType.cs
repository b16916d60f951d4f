using Newtonsoft.Json;
using Tarvel.Infrastructure;

/// <summary>The definition of a mission: what to do, how often, and for which rewards. Its subclass decides what counts.</summary>
[JsonConverter(typeof(MissionConverter))]
public class MissionType : Asset, IDataAsset
{
    /// <summary>Unique. Profiles store it, so it must never change.</summary>
    public int id { get; init; }

    public string title { get; init; } = "";

    public string description { get; init; } = "";

    /// <summary>The card whose art shows what the mission is about, or null for none.</summary>
    public int? artCardId { get; init; }

    /// <summary>Whether the mission goes to the hidden list, instead of the daily one, when another mission awards it.</summary>
    public bool isHidden { get; init; }

    public MissionReward[] rewards { get; init; } = [];

    /// <summary>Awarded when this mission is completed.</summary>
    [JsonIgnore]
    public IReadOnlyList<MissionType> chainedMissions { get; internal set; } = [];

    /// <summary>Paths that are marked as new when this mission is completed.</summary>
    public string[] newItems { get; init; } = [];

    public int targetAmount { get; init; }

    /// <summary>Its weight in <see cref="MissionDatabase.dailyMissionRewardTable"/>. With 0 it is not in that table.</summary>
    public int dailyWeight { get; init; }

    /// <summary>Its weight in <see cref="MissionDatabase.weeklyMissionRewardTable"/>. With 0 it is not in that table.</summary>
    public int weeklyWeight { get; init; }

    /// <summary>A chain may name a mission further down in the file, so the database resolves the names after reading.</summary>
    [JsonProperty("chain")]
    internal string[] ChainedMissionNames { get; init; } = [];

    /// <summary>How much one match adds to the progress.</summary>
    public virtual int ConditionMetCount(MatchLeaveData matchLeaveData) => 0;

    /// <summary>How much opening one pack or chest adds to the progress.</summary>
    public virtual int ConditionMetCount(PayoutAsset openedPayout) => 0;

    /// <summary>For the content check: lists the reasons why nothing could ever count.</summary>
    public virtual IEnumerable<string> FindProblems() => ["this kind counts nothing"];
}
