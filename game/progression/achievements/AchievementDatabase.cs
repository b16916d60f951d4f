using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

/// <summary>Every achievement of the game.</summary>
[JsonObject]
public sealed class AchievementDatabase : ScriptableConfig<AchievementDatabase, AchievementConfig>, IEnumerable<AchievementConfig>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AchievementDatabase));

    private readonly Dictionary<int, AchievementConfig> achievementsById = [];

    public bool TryGetAchievementById(int id, [NotNullWhen(true)] out AchievementConfig? achievement) =>
        achievementsById.TryGetValue(id, out achievement);

    public IEnumerator<AchievementConfig> GetEnumerator() => data.OfType<AchievementConfig>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnLoaded()
    {
        foreach (var achievement in this)
        {
            if (!achievementsById.TryAdd(achievement.id, achievement))
                logger.LogError($"Duplicate stage id: M1 {achievementsById[achievement.id].Name} M2 {achievement.Name}");
        }
    }
}
