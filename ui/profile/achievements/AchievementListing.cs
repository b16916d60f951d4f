/// <summary>Decides which achievements the screen lists, and in which order.</summary>
public static class AchievementListing
{
    /// <summary>Returns the complete ones first, then those that were started, then the rest; each group by title.</summary>
    public static List<Achievement> Select(IEnumerable<Achievement> achievements, AchievementCategory category, AchievementFilter filter) =>
        [
            .. achievements
                .Where(static achievement => !achievement.IsHidden())
                .Where(achievement => category == AchievementCategory.All || achievement.achievementConfig.category == category)
                .Where(achievement => filter == AchievementFilter.All || achievement.IsComplete() == (filter == AchievementFilter.Complete))
                .OrderByDescending(static achievement => achievement.IsComplete())
                .ThenByDescending(static achievement => achievement.totalProgress > 0)
                .ThenBy(static achievement => achievement.achievementConfig.title, StringComparer.InvariantCultureIgnoreCase),
        ];
}
