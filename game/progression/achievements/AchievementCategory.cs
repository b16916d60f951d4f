public enum AchievementCategory
{
    All,
    Progression,
    Collection,
    Play,
    Limited,
    Astral,
    Dread,
    Mountain,
    Nature,
    Storm,
    Tech,
    Unaligned,
}
