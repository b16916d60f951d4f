using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>An achievement's medal: its icon in a wreath whose shape shows the category and whose metal shows the tier.</summary>
public sealed class AchievementIconFrame
{
    private readonly CoverImage icon = new() { CornerRadius = float.MaxValue };
    private readonly Image frameLeft = new();
    private readonly Image frameRight = new();
    private readonly Image flag = new() { Style = ImageStyle.Sliced, ScalesBordersWithHeight = true };

    /// <summary>Returns the picture of a stage's second reward, or null if it has none.</summary>
    public static Sprite? GetExtraReward(AchievementStage stage) => stage.rewards is [_, var extra, ..] ? extra.GetSprite() : null;

    /// <param name="rect">A square.</param>
    public SceneObject Build(RectPlacement rect) =>
        new("Medal")
        {
            Rect = rect,
            Children =
            [
                Picture(Stretch(0.65f, 0.65f, 0.175f, 0.175f), icon),
                ProfileParts.Wreath(Fill(), frameLeft, frameRight),
                Picture(Stretch(0.55f, 0.2f, 0.225f, 0.73f), flag).With(Kit.Icon("nugget-action", Stretch(1, 0.66f, 0, 0.17f))),
            ],
        };

    /// <param name="stageOverride">The index of the stage to show. Below 0 for the current one.</param>
    public void BuildFrame(Achievement achievement, int stageOverride)
    {
        var config = achievement.achievementConfig;
        var stage = stageOverride < 0 ? achievement.CurrentStage() : config.stages[stageOverride];
        var sprites = AchievementSystemData.Instance.GetFrameSprites(config.category, stage.tier);
        frameLeft.Sprite = Sprites[sprites[0]];
        frameRight.Sprite = frameLeft.Sprite;
        flag.Sprite = Sprites[sprites[1]];
        icon.Sprite = Sprites[config.icon.Length > 0 ? config.icon : "achievements"];
    }
}
