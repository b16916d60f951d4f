using System.Numerics;

/// <summary>
/// Shows where a <see cref="ScrollView"/> stands, and moves it: drag the thumb, or press the track to bring the thumb there.
/// It hides while all the content fits.
/// </summary>
internal sealed class Scrollbar : Control, IDragMayBegin, IDrag
{
    private const float MinThumbLength = 40;

    /// <summary>From the middle of the thumb to where the pointer holds it.</summary>
    private float gripOffset;

    public required ScrollView View { get; init; }

    /// <summary>Always upright in its own space. For a horizontal view it is turned, with its top at the left.</summary>
    public required SceneObject Track { get; init; }

    public required SceneObject Thumb { get; init; }

    private int Axis => View.IsVertical ? 1 : 0;

    private float ThumbLength => Math.Min(Track.Rect.Height, Math.Max(MinThumbLength, Track.Rect.Height * View.VisibleShare[Axis]));

    /// <summary>From 0 at the start of the content to 1 at its end.</summary>
    private float Progress
    {
        get => Math.Clamp(View.IsVertical ? 1 - View.VerticalPosition : View.HorizontalPosition, 0, 1);
        set
        {
            View.StopMovement();
            if (View.IsVertical)
                View.VerticalPosition = 1 - value;
            else
                View.HorizontalPosition = value;
        }
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!Thumb.Rect.TryGetLocalPoint(pointer.Position, pointer.Camera, out var point))
            return;
        gripOffset = Math.Abs(point.Y) <= ThumbLength / 2 ? point.Y : 0;
        OnDrag(pointer);
    }

    public void OnDragMayBegin(PointerEvent pointer) => pointer.WaitsForThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        var travel = Track.Rect.Height - ThumbLength;
        if (pointer.IsPrimary && AcceptsInput && travel > 0 && Track.Rect.TryGetLocalPoint(pointer.Position, pointer.Camera, out var point))
            Progress = Math.Clamp(0.5f - (point.Y - gripOffset) / travel, 0, 1);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Track.Placement.LocalRotation = Quaternion.FromEuler(0, 0, View.IsVertical ? 0 : 90);
        Stage.Of(World).Updating += Follow;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Stage.Of(World).Updating -= Follow;
    }

    private void Follow()
    {
        var isNeeded = View.VisibleShare[Axis] < 0.999f;
        var group = Object.Get<CanvasGroup>()!;
        group.Alpha = isNeeded ? 1 : 0;
        group.BlocksPointer = isNeeded;

        Track.Rect.Height = this.Rect.Size[Axis];
        Thumb.Rect.Height = ThumbLength;
        Thumb.Rect.AnchoredPosition = new Vector2(0, (0.5f - Progress) * (Track.Rect.Height - ThumbLength));
    }
}
