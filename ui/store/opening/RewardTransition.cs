using System.Numerics;

/// <summary>Slides its object from one rectangle to another, then shows the reward in its place and destroys the object.</summary>
/// <param name="rewardObject">Activated when the slide ends.</param>
public sealed class RewardTransition(SceneObject rewardObject) : Component
{
    private const float MoveSeconds = 1;

    /// <summary>Starts the slide. Both ends may move meanwhile; they must have the same parent and anchors as this object.</summary>
    public void Move(RectPlacement start, RectPlacement end) => Run(RunMove(start, end));

    private IEnumerator<Wait?> RunMove(RectPlacement start, RectPlacement end)
    {
        for (var moveProgress = 0f; moveProgress < 1; )
        {
            moveProgress = Math.Min(1, moveProgress + Clock.Step / MoveSeconds);
            this.Rect.AnchoredPosition = Vector2.Lerp(start.AnchoredPosition, end.AnchoredPosition, moveProgress);
            yield return null;
        }
        rewardObject.IsActive = true;
        Object.Destroy();
    }
}
