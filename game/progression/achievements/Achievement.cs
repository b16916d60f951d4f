using System.Globalization;
using Tarvel.Infrastructure;

/// <summary>
/// A player's progress in one achievement. Only its current stage counts. Each update returns whether the progress changed.
/// </summary>
public sealed class Achievement : NetworkSerialisable
{
    public const int MAX_PROGRESS = 10_000_000;
    public const int NoStage = -1;

    private static readonly string[] romanNumerals = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"];

    private readonly List<ulong> stageCompletionTimes = [];
    private int lastCompletedStage = NoStage;

    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public Achievement() { }

    /// <param name="completionTimes">In Unix seconds. Completed stages that it does not cover get the current time.</param>
    public Achievement(
        AchievementConfig config,
        int progress = 0,
        int lastCompletedStage = NoStage,
        IEnumerable<ulong>? completionTimes = null
    )
    {
        achievementConfig = config;
        totalProgress = progress;
        stageCompletionTimes.AddRange(completionTimes ?? []);
        UpdateLastCompletedStage(lastCompletedStage);
    }

    public AchievementConfig achievementConfig { get; private set; } = null!;

    public int totalProgress { get; private set; }

    /// <summary>The index of the last stage that was paid, or <see cref="NoStage"/>.</summary>
    public int LastCompletedStage => lastCompletedStage;

    /// <summary>In Unix seconds, for each completed stage. Empty on a client.</summary>
    public IReadOnlyList<ulong> StageCompletionTimesRaw => stageCompletionTimes;

    /// <summary>In UTC, for each completed stage. Empty on a client.</summary>
    public IEnumerable<DateTime> StageCompletionTimes =>
        stageCompletionTimes.Select(static seconds => DateTime.UnixEpoch.AddSeconds(seconds));

    private AchievementStage[] Stages => achievementConfig.stages;

    /// <summary>Only moves forward.</summary>
    public void UpdateLastCompletedStage(int stageIndex)
    {
        if (lastCompletedStage >= stageIndex)
            return;
        var now = (ulong)World.Current.Clock.UtcNow.ToUnixTimeSeconds();
        while (stageCompletionTimes.Count <= stageIndex)
            stageCompletionTimes.Add(now);
        lastCompletedStage = stageIndex;
    }

    public bool[] StagesComplete() => Array.ConvertAll(Stages, IsReached);

    public bool IsStageComplete(int stageIndex) => stageIndex >= 0 && stageIndex < Stages.Length && IsReached(Stages[stageIndex]);

    public bool IsComplete() => IsReached(Stages[^1]);

    public bool IsHidden() => achievementConfig.hidden && !IsComplete();

    public int CurrentPoints() => Stages.TakeWhile(IsReached).Sum(static stage => stage.points);

    /// <summary>The first stage that is not reached, or else the last one.</summary>
    public int CurrentStageIndex() => Math.Min(Stages.TakeWhile(IsReached).Count(), Stages.Length - 1);

    public AchievementStage CurrentStage() => Stages[CurrentStageIndex()];

    public string StageTitle(int stageIndex) =>
        stageIndex < 1 || Stages.Length < 2 ? achievementConfig.title : $"{achievementConfig.title} {romanNumerals[stageIndex]}";

    public string CurrentStageTitle() => StageTitle(CurrentStageIndex());

    public string StageProgressText(AchievementStage stage) => $"{Math.Min(totalProgress, stage.targetProgress)} / {stage.targetProgress}";

    public string CurrentStageProgressText() => StageProgressText(CurrentStage());

    public string StageDesc(AchievementStage stage)
    {
        // The stage's own overrides: when a stage is announced as complete, the current one is already the next.
        var index = Array.IndexOf(Stages, stage);
        var amount = achievementConfig.descProgressParamOverrides.ElementAtOrDefault(index) ?? (object)stage.targetProgress;
        var plural = achievementConfig.descPluralParamOverrides.ElementAtOrDefault(index) ?? (stage.targetProgress > 1 ? "s" : "");
        return string.Format(CultureInfo.InvariantCulture, achievementConfig.description, amount, plural);
    }

    public string CurrentStageDesc() => StageDesc(CurrentStage());

    public bool UpdateProgress(MatchLeaveData matchLeaveData) => AddProgress(CurrentStage().ConditionMetCount(matchLeaveData));

    public bool UpdateProgress(AchievementXPData xpData) =>
        AddProgress(CurrentStage().ConditionMetCount(xpData with { totalProgress = totalProgress }));

    public bool UpdateProgress(IEnumerable<Achievement> achievements) => RaiseProgress(CurrentStage().ConditionMetCount(achievements));

    public bool UpdateProgress(CardLibraryServer cardLibrary) => RaiseProgress(CurrentStage().ConditionMetCount(cardLibrary));

    public bool UpdateProgress(IEnumerable<PayoutAsset> unlocks) => RaiseProgress(CurrentStage().ConditionMetCount(unlocks));

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(achievementConfig);
        writer.Write(totalProgress);
        writer.Write(lastCompletedStage);
    }

    public void Deserialise(NetworkReader reader)
    {
        achievementConfig = reader.ReadScriptableObject<AchievementConfig>()!;
        totalProgress = reader.ReadInt32();
        lastCompletedStage = reader.ReadInt32();
    }

    private bool IsReached(AchievementStage stage) => totalProgress >= stage.targetProgress;

    private bool AddProgress(int count) => SetProgress(totalProgress + count);

    private bool RaiseProgress(int amount) => amount > totalProgress && SetProgress(amount);

    private bool SetProgress(int progress)
    {
        var oldProgress = totalProgress;
        totalProgress = Math.Min(progress, MAX_PROGRESS);
        return totalProgress != oldProgress;
    }
}
