/// <summary>Names one stage of an achievement.</summary>
/// <param name="achievement">The <see cref="Asset.Name"/> of an <see cref="AchievementConfig"/>.</param>
/// <param name="stage">The stage's index.</param>
public sealed record AchievementCompleteData(string achievement, int stage);
