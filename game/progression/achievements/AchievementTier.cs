public enum AchievementTier
{
    Bronze,
    Silver,
    Gold,
}
