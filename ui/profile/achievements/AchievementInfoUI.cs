using System.Numerics;
using static Engine.UI.Rects;
using static ProfileParts;
using static ScreenParts;

/// <summary>The row of one achievement, at its current stage.</summary>
public sealed class AchievementInfoUI : Component
{
    public const float Height = 88;

    private const float Radius = 10;
    private const float BarLeft = 516;

    private readonly AchievementIconFrame frame = new();
    private readonly Label titleText = new() { Wraps = false };
    private readonly Label descText = new();
    private readonly Label progressText = new() { Wraps = false };
    private readonly Slider progressBar = new();
    private readonly Image extraRewards = new() { KeepsAspect = true };
    private readonly UIGradient ground = new();
    private readonly RoundedOutline rim = new();
    private SceneObject completeCheck = null!;
    private SceneObject reward = null!;

    public SceneObject Build()
    {
        completeCheck = new("Complete")
        {
            Rect = Around(840, 44, 50),
            Children = [Kit.Glow(Center(120, 100), Color32.Parse("#58D040C0")), Kit.Icon("accept", Fill())],
        };
        reward = new("Reward")
        {
            Rect = Around(840, 44, 72),
            Children = [Kit.Glow(Center(120, 110), Color32.Parse("#FFC87090")), Picture(Fill(), extraRewards).Tilted(6)],
        };
        var progress = Kit.Title(progressText, FromTopLeft(BarLeft, 14, 268, 36), 28, alignment: TextAlignment.MiddleRight);
        progressText.IsRich = true;
        return new("Achievement")
        {
            Rect = Fill(),
            Components = [this],
            Children =
            [
                Band(Fill(), ground, Radius),
                Rim(rim, Radius),
                frame.Build(Around(67, 42, 98)),
                Kit.Title(titleText, FromTopLeft(148, 7, 356, 38), 28, alignment: TextAlignment.MiddleLeft),
                Kit.Text(descText, FromTopLeft(148, 42, 356, 38), 19, Palette.Quiet, TextAlignment.MiddleLeft),
                Kit.ProgressBar(FromTopLeft(BarLeft, 50, 270, 20), progressBar, "bar-plain"),
                progress,
                completeCheck,
                reward,
            ],
        };
    }

    public void RefreshInfo(Achievement trackedAchievement)
    {
        var stage = trackedAchievement.CurrentStage();
        var isComplete = trackedAchievement.IsComplete();
        titleText.Text = trackedAchievement.CurrentStageTitle().ToUpperInvariant();
        descText.Text = trackedAchievement.StageDesc(stage);
        frame.BuildFrame(trackedAchievement, stageOverride: -1);

        progressBar.Value = Math.Min(1, (float)trackedAchievement.totalProgress / stage.targetProgress);
        var colors = AchievementSystemData.Instance;
        progressBar.Fill!.Get<Image>()!.Color = progressBar.Value >= 1 ? colors.completeCol : colors.incompleteCol;
        progressBar.Rect.AnchoredPosition = new Vector2(BarLeft, isComplete ? -34 : -50);
        progressText.Text = isComplete
            ? ""
            : $"{trackedAchievement.totalProgress} <size=21><color=#CBB890>/ {stage.targetProgress}</color></size>";

        completeCheck.IsActive = isComplete;
        extraRewards.Sprite = isComplete ? null : AchievementIconFrame.GetExtraReward(stage);
        reward.IsActive = extraRewards.Sprite is not null;
        ground.SetColors(Color32.Parse(isComplete ? "#1C4024" : "#2A2046"), Color32.Parse("#141022"));
        rim.Color = isComplete ? ((Color)Green) with { A = 0.45f } : RowEdge;
    }
}
