using System.Numerics;

/// <summary>
/// Tells three gestures on a cell of a scroll view apart. A click selects it, a drag across the scrolling direction lifts a ghost
/// that follows the pointer, and any other drag scrolls. A drop target finds this component on <see cref="PointerEvent.Dragged"/>.
/// </summary>
public sealed class DragOrScroll : Component, IPointerClick, IDragMayBegin, IBeginDrag, IDrag, IEndDrag, ICursorSource
{
    /// <summary>
    /// Builds what follows the pointer, with a rectangle of fixed size. It is shown above all screens and never takes the
    /// pointer.
    /// </summary>
    public required Func<SceneObject> CreateGhost { get; init; }

    /// <summary>Asked when a drag begins. If it returns false, the drag scrolls. Null always lifts.</summary>
    public Func<bool>? CanLift { get; init; }

    /// <summary>A drag lifts when its distance across the scrolling direction is at least this share of its distance along it.</summary>
    public float LiftRatio { get; init; } = 0.75f;

    public Action? OnClick { get; set; }

    public Action? OnLifted { get; set; }

    /// <summary>The ghost has moved. The argument is the pointer's position in pixels.</summary>
    public Action<Vector2>? OnMoved { get; set; }

    /// <summary>
    /// Called once after every lift, after any drop handler. The argument is the pointer that let go, or null if the drag was cut
    /// short because this component was disabled.
    /// </summary>
    public Action<PointerEvent?>? OnReleased { get; set; }

    /// <summary>Null unless the cell is lifted.</summary>
    public SceneObject? Ghost { get; private set; }

    public MouseCursor Cursor => Ghost is null ? MouseCursor.Hand : MouseCursor.Move;

    private ScrollView? View => Object.GetInParents<ScrollView>();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || OnClick is null)
            return;
        ControlSound.Play(ControlSound.Click);
        OnClick();
    }

    public void OnDragMayBegin(PointerEvent pointer) => View?.OnDragMayBegin(pointer);

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || Ghost is not null)
            return;

        var view = View;
        if (IsAcross(view, pointer.Position - pointer.PressPosition) && CanLift?.Invoke() != false)
        {
            Lift();
        }
        else if (view is not null)
        {
            // The view takes over the whole drag, so it goes on when this cell is recycled.
            pointer.Dragged = view.Object;
            view.OnBeginDrag(pointer);
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || Ghost is null)
            return;
        Ghost.Placement.Position = UIRoot.Instance.ScreenToWorld(pointer.Position);
        OnMoved?.Invoke(pointer.Position);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
            Release(pointer);
    }

    protected override void OnDisabled() => Release(null);

    private bool IsAcross(ScrollView? view, Vector2 movement)
    {
        var distance = Vector2.Abs(movement);
        return view is null || (view.IsVertical ? distance.X >= LiftRatio * distance.Y : distance.Y >= LiftRatio * distance.X);
    }

    private void Lift()
    {
        Ghost = CreateGhost();
        Ghost.GetOrAdd<CanvasGroup>().BlocksPointer = false;
        UIRoot.Instance.SharedCanvas(UILayers.Drag).Add(Ghost);
        ControlSound.Play("CardWhoosh");
        OnLifted?.Invoke();
    }

    private void Release(PointerEvent? pointer)
    {
        if (Ghost is not { } ghost)
            return;
        Ghost = null;
        if (ghost != null)
            ghost.Destroy();
        OnReleased?.Invoke(pointer);
    }
}
