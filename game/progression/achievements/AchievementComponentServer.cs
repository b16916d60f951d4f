using System.Globalization;
using Tarvel.Infrastructure;

/// <summary>
/// Advances a player's achievements and pays for their stages. Its client half is <see cref="AchievementComponentClient"/>.
/// </summary>
[ProfileBlock("Achievements", 1)]
[NetworkSyncId("Achievements")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed class AchievementComponentServer : NetworkBehaviour, ProfileContainer
{
    private readonly AchievementSyncArray achievements = new(isServer: true);

    [AutoWired]
    private readonly InventoryServer inventory = null!;

    public IEnumerable<Achievement> AchievementsInProgress() => achievements.Where(static achievement => achievement.IsStageComplete(0));

    public void UpdateAchievementProgress(MatchLeaveData match) =>
        UpdateAchievementProgress(match, static (achievement, fact) => achievement.UpdateProgress(fact));

    public void UpdateAchievementProgress(AchievementXPData xpData) =>
        UpdateAchievementProgress(xpData, static (achievement, fact) => achievement.UpdateProgress(fact));

    public void UpdateAchievementProgress(CardLibraryServer cardLibrary) =>
        UpdateAchievementProgress(cardLibrary, static (achievement, fact) => achievement.UpdateProgress(fact));

    public void UpdateAchievementProgress(IEnumerable<PayoutAsset> payouts) =>
        UpdateAchievementProgress(payouts, static (achievement, fact) => achievement.UpdateProgress(fact));

    public void UpdateAchievementProgress(IEnumerable<Achievement> allAchievements) =>
        UpdateAchievementProgress(allAchievements, static (achievement, fact) => achievement.UpdateProgress(fact));

    /// <summary>Pays every stage that was newly reached, and returns the achievements that had one.</summary>
    public List<Achievement> CheckCompletion(IEnumerable<Achievement> toCheck)
    {
        var completed = toCheck.Where(CompleteReachedStages).ToList();
        if (completed.Count > 0)
            UpdateAchievementProgress(achievements);
        return completed;
    }

    /// <summary>For development. No client can call it. The list is filled again at the next login.</summary>
    [Button("Clear Progress")]
    public void DebugClearProgress() => achievements.Clear();

    public void ImportState(SimpleJsonReader? reader)
    {
        var stored = new OrderedDictionary<string, StoredProgress>();
        reader?.GetPropertyAsDictionary("achievementList", stored, usePropertyNameAsKey: true);

        achievements.Clear();
        foreach (var (idText, progress) in stored)
        {
            if (AchievementDatabase.Instance.TryGetAchievementById(int.Parse(idText, CultureInfo.InvariantCulture), out var config))
                achievements.Add(new Achievement(config, progress.Total, progress.LastStage, progress.CompletionTimes));
        }
        foreach (var config in AchievementDatabase.Instance.Except(achievements.Select(static known => known.achievementConfig)).ToArray())
            achievements.Add(new Achievement(config));
    }

    public void ExportState(SimpleJsonWriter writer)
    {
        var stored = achievements
            .Where(static achievement => achievement.totalProgress > 0)
            .ToDictionary(static achievement => achievement.achievementConfig.id, StoredProgress.Of);
        writer.AddPropertyDictionary("achievementList", stored, usePropertyNameAsKey: true);
    }

    protected override void OnStarted() => inventory.OnUnlocked += _ => UpdateAchievementProgress(inventory.AllUnlocks);

    /// <summary>Runs one pass. Passes nest, because a reward or a completed stage is a new fact, so each has its own lists.</summary>
    private void UpdateAchievementProgress<T>(T fact, Func<Achievement, T, bool> progressUpdater)
    {
        var updatedAchievements = new List<Achievement>();
        for (var i = 0; i < achievements.Count; i++)
        {
            if (!progressUpdater(achievements[i], fact))
                continue;
            updatedAchievements.Add(achievements[i]);
            achievements.DirtyElement(i);
        }

        // The client takes a replaced element for a completion.
        foreach (var completed in CheckCompletion(updatedAchievements))
            achievements[achievements.IndexOf(completed)] = completed;
    }

    private bool CompleteReachedStages(Achievement achievement)
    {
        var stages = achievement.achievementConfig.stages;
        var hasCompletedAny = false;
        for (var i = 0; i < stages.Length; i++)
        {
            if (!achievement.IsStageComplete(i) || achievement.LastCompletedStage >= i)
                continue;

            // Recorded first, so that a pass that the reward starts does not pay the stage again.
            achievement.UpdateLastCompletedStage(i);
            inventory.Grant(stages[i].rewards);
            hasCompletedAny = true;
        }
        return hasCompletedAny;
    }

    private sealed class StoredProgress : JsonSerialisable
    {
        public int Total { get; private set; }

        public int LastStage { get; private set; }

        public List<ulong> CompletionTimes { get; private init; } = [];

        public static StoredProgress Of(Achievement achievement) =>
            new()
            {
                Total = achievement.totalProgress,
                LastStage = achievement.LastCompletedStage,
                CompletionTimes = [.. achievement.StageCompletionTimesRaw],
            };

        public void WriteJson(SimpleJsonWriter writer)
        {
            writer.AddProperty("t", Total);
            writer.AddProperty("ls", LastStage);
            writer.AddProperty("cp", CompletionTimes);
        }

        public void ReadJson(SimpleJsonReader reader)
        {
            Total = reader.GetProperty<int>("t");
            LastStage = reader.GetProperty<int>("ls");
            if (reader.HasProperty("cp"))
                reader.GetPropertyAsCollection("cp", CompletionTimes);
        }
    }
}
