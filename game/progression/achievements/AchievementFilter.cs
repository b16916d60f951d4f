/// <summary>Which achievements a screen lists.</summary>
public enum AchievementFilter
{
    All,
    Complete,
    Incomplete,
}
