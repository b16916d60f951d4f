/// <summary>Which tutorial a match is. The value is its <see cref="GameConfig.TutorialID"/>.</summary>
public enum TutorialMatch
{
    None,
    Match1,
    Match2,
    Match3,
}
