/// <summary>Finds achievements that could never be completed or shown, and mistakes in the tribute cards.</summary>
internal static class AchievementCheck
{
    /// <summary>
    /// The checks yield bare reasons, and this puts the file and the entry in front of them.
    /// </summary>
    public static IEnumerable<string> Run() =>
        [
            .. AchievementDatabase.Instance.SelectMany(static config =>
                CheckAchievement(config).Select(reason => $"AchievementDatabase.json: {config}: {reason}")
            ),
            .. CheckFrames(AchievementSystemData.Instance).Select(static reason => $"AchievementSystemData.json: {reason}"),
            .. TributeCardsAsset
                .Instance.data.Where(static entry => !entry.IsValid || !TableCheck.HasPicture(entry.backgroundInScannedCardList))
                .Select(static entry => $"TributeCardsAsset.json: {entry.sku}: it needs a sku and a picture that exists"),
        ];

    private static IEnumerable<string> CheckAchievement(AchievementConfig config)
    {
        // First finds the earliest entry with this id or name, so of two duplicates only the later
        // one is reported. It always finds something, because the entry matches itself.
        if (AchievementDatabase.Instance.First(other => other.id == config.id || other.Name == config.Name) != config)
            yield return "an earlier achievement has its id or its name";
        if (config.title.Length == 0 || config.description.Length == 0)
            yield return "it needs a title and a description";
        // Once both placeholders are removed, any brace left over is a mistake: "{0} of {2}"
        // leaves " of {2}".
        if (config.description.Replace("{0}", "").Replace("{1}", "").ContainsAny('{', '}'))
            yield return "its description may only have the placeholders {0} and {1}";
        if (!TableCheck.HasPicture(config.icon))
            yield return $"there is no picture '{config.icon}'";
        if (config.stages.Length is 0 or > AchievementConfig.MaxStages)
            yield return $"it needs 1 to {AchievementConfig.MaxStages} stages";
        // An empty list means that nothing is overridden. Any other list must have as many texts
        // as there are stages.
        int[] overrideCounts = [config.descProgressParamOverrides.Length, config.descPluralParamOverrides.Length];
        if (overrideCounts.Any(count => count != 0 && count != config.stages.Length))
            yield return "an override list needs one text for each stage";

        // Starting at 0 makes the first target at least 1, and each later one must exceed the one
        // before. Targets 5 and 5 report stage 2, which must start at 6.
        var previousTarget = 0;
        foreach (var (index, stage) in config.stages.Index())
        {
            if (stage.targetProgress <= previousTarget || stage.targetProgress > Achievement.MAX_PROGRESS)
                yield return $"stage {index + 1}: targetProgress must lie between {previousTarget + 1} and {Achievement.MAX_PROGRESS}";
            foreach (var problem in stage.FindProblems().Concat(stage.rewards.FindProblems()))
                yield return $"stage {index + 1}: {problem}";
            // Moves on even after a bad target, so each stage is compared with its direct
            // predecessor: 10, 5, 7 reports only stage 2.
            previousTarget = stage.targetProgress;
        }
    }

    private static IEnumerable<string> CheckFrames(AchievementSystemData data)
    {
        foreach (var frames in new[] { data.PlayCategoryFrames, data.CollectionCategoryFrames, data.ProgressionCategoryFrames })
        {
            // The array holds one frame for each tier plus one flag, so a new tier requires a new
            // picture in all three categories.
            if (frames.Length != Enum.GetValues<AchievementTier>().Length + 1)
                yield return "each category needs a frame for each tier, and a flag";
            foreach (var frame in frames.Where(static frame => !TableCheck.HasPicture(frame)))
                yield return $"there is no picture '{frame}'";
        }
    }
}
