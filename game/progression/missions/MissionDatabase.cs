using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

/// <summary>Every mission of the game, and the tables from which daily and weekly missions are drawn.</summary>
[JsonObject]
public sealed class MissionDatabase : ScriptableConfig<MissionDatabase, MissionType>, IEnumerable<MissionType>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(MissionDatabase));

    private readonly Dictionary<int, MissionType> missionsById = [];

    public RewardTable dailyMissionRewardTable { get; private set; } = new();

    public RewardTable weeklyMissionRewardTable { get; private set; } = new();

    /// <exception cref="JsonSerializationException">No mission has this name. Names come only from content files.</exception>
    public MissionType this[string name] =>
        Array.Find(data, mission => mission?.Name == name) ?? throw new JsonSerializationException($"there is no mission '{name}'");

    public bool TryGetMissionById(int id, [NotNullWhen(true)] out MissionType? mission) => missionsById.TryGetValue(id, out mission);

    public IEnumerator<MissionType> GetEnumerator() => data.AsEnumerable().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnLoaded()
    {
        foreach (var mission in data.OfType<MissionType>())
        {
            if (!missionsById.TryAdd(mission.id, mission))
                logger.LogError($"Duplicate mission id: M1 {missionsById[mission.id].Name} M2 {mission.Name}");
            mission.chainedMissions = Array.ConvertAll(mission.ChainedMissionNames, name => this[name]);
        }
        dailyMissionRewardTable = CreateTable("Daily missions", static mission => mission.dailyWeight);
        weeklyMissionRewardTable = CreateTable("Weekly missions", static mission => mission.weeklyWeight);
    }

    private RewardTable CreateTable(string name, Func<MissionType, int> getWeight)
    {
        var entries = data.OfType<MissionType>()
            .Where(mission => getWeight(mission) > 0)
            .Select(mission => new RewardTableEntry
            {
                type = RewardTableEntry.RewardTableEntryType.Mission,
                dropTableValue = mission,
                weight = getWeight(mission),
            });
        return new RewardTable(name) { type = RewardTable.RewardTableType.WeightedSelector, entries = [.. entries] };
    }
}
