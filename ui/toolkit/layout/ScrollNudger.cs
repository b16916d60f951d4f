using System.Numerics;

/// <summary>Scrolls the list on the same object smoothly until an element is in view. The player's touch cancels it.</summary>
public sealed class ScrollNudger : Component, IDragMayBegin
{
    private const float MinRange = 0.1f;
    private const float NearEnough = 10;

    /// <summary>The fraction of its speed that the list keeps after a second of coasting.</summary>
    public float decelerationWhenScrolling = 0.005f;

    /// <summary>Whether the first and last elements are centred too, which scrolls past the ends of the list.</summary>
    public bool allowOvershoot;

    private ScrollView scrollRect = null!;
    private float usualDeceleration;
    private ScrollEnds usualMovementType;
    private Routine? nudge;

    public void ScrollTo(SceneObject element)
    {
        ResetScrollRectSettings();
        nudge = Run(Nudge(element));
    }

    /// <summary>Stops the scrolling, and restores the list's own deceleration.</summary>
    public void ResetScrollRectSettings()
    {
        nudge?.Stop();
        scrollRect.DecelerationRate = usualDeceleration;
        scrollRect.Ends = usualMovementType;
    }

    public void OnDragMayBegin(PointerEvent pointer) => ResetScrollRectSettings();

    protected override void OnCreated()
    {
        scrollRect = Object.Get<ScrollView>()!;
        usualDeceleration = scrollRect.DecelerationRate;
        usualMovementType = scrollRect.Ends;
    }

    protected override void OnEnabled() => ResetScrollRectSettings();

    private IEnumerator<Wait?> Nudge(SceneObject element)
    {
        // Elements added in this frame are laid out at its end, so the target must be measured more than once.
        for (var steps = 1; ; steps++)
        {
            var content = scrollRect.Content.Rect;
            var window = scrollRect.Window.Height;
            var range = content.Height - window;
            if (range < MinRange)
                yield break;

            var target = (content.PointToLocal(element.Rect.Center).Y - content.Local.YMin - window / 2) / range;
            if (!allowOvershoot)
                target = Math.Clamp(target, 0, 1);
            var current = scrollRect.VerticalPosition;
            scrollRect.DecelerationRate = decelerationWhenScrolling;
            scrollRect.Ends = (current - 0.5f) * (target - 0.5f) < 0 ? ScrollEnds.Open : usualMovementType;
            // Just fast enough to come to rest at the goal.
            scrollRect.Velocity = new Vector2(0, (target - current) * range * MathF.Log(scrollRect.DecelerationRate));

            var left = (Math.Clamp(target, 0, 1) - Math.Clamp(current, 0, 1)) * range;
            if (MathF.Abs(left) < NearEnough && steps >= 2)
                break;
            yield return null;
        }
        scrollRect.Ends = usualMovementType;
    }
}
