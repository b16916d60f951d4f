using System.Numerics;

namespace Engine.UI;

/// <summary>What a <see cref="ScrollView"/> does at the ends of its content.</summary>
public enum ScrollEnds
{
    /// <summary>The content can be pulled past its ends and springs back.</summary>
    Elastic,
    Firm,

    /// <summary>The content can be scrolled without limit.</summary>
    Open,
}

/// <summary>Scrolls its content within a viewport. The drag handlers are public, so that an item can pass a drag on to its list.</summary>
public sealed class ScrollView : Component, IDragMayBegin, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Content that is slower than this stops, in layout units a second.</summary>
    private const float MinSpeed = 1;

    /// <summary>The time that elastic content takes to spring back.</summary>
    private const float SpringSeconds = 0.1f;

    private Vector2 pointerStart;
    private Vector2 contentStart;
    private Vector2 lastPosition;
    private bool hasLastPosition;

    /// <summary>The distance that the wheel has asked for and the content has not covered yet.</summary>
    private Vector2 wheelRemaining;

    /// <summary>The object that is scrolled.</summary>
    public required SceneObject Content { get; set; }

    /// <summary>The object whose rectangle is the visible area. Null uses the view's own rectangle.</summary>
    public SceneObject? Viewport { get; set; }

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    public ScrollEnds Ends { get; set; }

    /// <summary>The fraction of its speed that coasting content still has after one second.</summary>
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>The distance of one wheel notch, in layout units.</summary>
    public float WheelStep { get; set; } = 40;

    /// <summary>The time in which the content covers about two thirds of a wheel step. 0 moves it at once.</summary>
    public float WheelSeconds { get; set; }

    /// <summary>The speed of the content, in layout units a second.</summary>
    public Vector2 Velocity { get; set; }

    public bool IsDragging { get; private set; }

    /// <summary>The scroll position, from 0 at the left and bottom to 1 at the right and top.</summary>
    public Vector2 NormalisedPosition => new(GetNormalised(Axes.X), GetNormalised(Axes.Y));

    public float HorizontalPosition
    {
        get => GetNormalised(Axes.X);
        set => SetNormalised(Axes.X, value);
    }

    /// <summary>The vertical scroll position: 1 shows the top of the content, 0 its bottom.</summary>
    public float VerticalPosition
    {
        get => GetNormalised(Axes.Y);
        set => SetNormalised(Axes.Y, value);
    }

    public RectPlacement Window => (Viewport ?? Object).Rect;

    /// <summary>The share of the content that the viewport shows on each axis, above 0 and at most 1.</summary>
    public Vector2 VisibleShare
    {
        get
        {
            var (min, max) = ContentBounds();
            var window = Vector2.Max(Window.Size, Vector2.One);
            return window / Vector2.Max(max - min, window);
        }
    }

    public void StopMovement()
    {
        Velocity = Vector2.Zero;
        wheelRemaining = Vector2.Zero;
    }

    public void OnDragMayBegin(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
            StopMovement();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || !IsLive || !Window.TryGetLocalPoint(pointer.Position, pointer.Camera, out pointerStart))
            return;
        contentStart = Content.Rect.AnchoredPosition;
        IsDragging = true;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || !IsDragging || !IsLive || !Window.TryGetLocalPoint(pointer.Position, pointer.Camera, out var point))
            return;
        var position = contentStart + point - pointerStart;
        var correction = CorrectionAfter(position - Content.Rect.AnchoredPosition);
        position += correction;
        if (Ends == ScrollEnds.Elastic)
            position -= new Vector2(ElasticOffset(correction.X, Window.Width), ElasticOffset(correction.Y, Window.Height));
        MoveTo(position);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
            IsDragging = false;
    }

    public void OnScroll(PointerEvent pointer)
    {
        if (!IsLive)
            return;
        var lines = pointer.Scrolling;
        // Most mice have only a vertical wheel, so it also scrolls a horizontal list.
        if (!IsVertical && lines.X == 0)
            lines = new Vector2(lines.Y, 0);

        // Positive notches scroll left and up, which moves the content right and down.
        var movement = wheelRemaining + new Vector2(lines.X, -lines.Y) * WheelStep;
        movement += CorrectionAfter(movement);
        StopMovement();
        if (WheelSeconds > 0)
            wheelRemaining = movement;
        else
            MoveTo(Content.Rect.AnchoredPosition + movement);
    }

    protected override void OnDisabled()
    {
        IsDragging = false;
        StopMovement();
    }

    protected override void OnLateUpdate()
    {
        var step = Clock.UnscaledStep;
        var position = Content.Rect.AnchoredPosition;
        if (!hasLastPosition)
        {
            hasLastPosition = true;
            lastPosition = position;
        }
        if (step > 0)
        {
            if (!IsDragging && wheelRemaining != Vector2.Zero)
                FollowWheel(step);
            else if (!IsDragging)
                Coast(step);
            else
                Velocity = Vector2.Lerp(Velocity, (position - lastPosition) / step, Math.Min(1, step * 10));
        }
        lastPosition = Content.Rect.AnchoredPosition;
    }

    private void FollowWheel(float step)
    {
        const float lastDistance = 0.5f;
        var movement = wheelRemaining.Length() < lastDistance ? wheelRemaining : wheelRemaining * (1 - MathF.Exp(-step / WheelSeconds));
        wheelRemaining -= movement;
        MoveTo(Content.Rect.AnchoredPosition + movement);
    }

    private void Coast(float step)
    {
        var correction = CorrectionAfter(Vector2.Zero);
        if (correction == Vector2.Zero && Velocity == Vector2.Zero)
            return;
        var position = Content.Rect.AnchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            var speed = Velocity[axis];
            if (Ends == ScrollEnds.Elastic && correction[axis] != 0)
            {
                var end = position[axis] + correction[axis];
                var reached = Spring.Towards(position[axis], end, ref speed, SpringSeconds, step);
                // Snap to the end, because the spring never quite reaches it.
                position = position.With(axis, MathF.Abs(end - reached) > 0.01f ? reached : end);
            }
            else
            {
                speed *= MathF.Pow(DecelerationRate, step);
                if (MathF.Abs(speed) < MinSpeed)
                    speed = 0;
                position = position.With(axis, position[axis] + speed * step);
            }
            Velocity = Velocity.With(axis, MathF.Abs(speed) < MinSpeed ? 0 : speed);
        }
        if (Ends == ScrollEnds.Firm)
            position += CorrectionAfter(position - Content.Rect.AnchoredPosition);
        MoveTo(position);
    }

    /// <summary>
    /// Returns how far the content follows a drag past its end. The result grows ever slower and stays below the viewport size.
    /// </summary>
    private static float ElasticOffset(float distance, float window) =>
        window <= 0 ? 0 : (1 - 1 / (MathF.Abs(distance) * 0.55f / window + 1)) * window * MathF.Sign(distance);

    private void MoveTo(Vector2 position)
    {
        var rect = Content.Rect;
        rect.AnchoredPosition = new Vector2(
            IsHorizontal ? position.X : rect.AnchoredPosition.X,
            IsVertical ? position.Y : rect.AnchoredPosition.Y
        );
    }

    /// <summary>Returns the bounds of the content in the viewport's local space.</summary>
    private (Vector2 Min, Vector2 Max) ContentBounds()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Content.Rect.GetCorners(corners);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var local = Window.PointToLocal(corner);
            min = Vector2.Min(min, local.AsVector2());
            max = Vector2.Max(max, local.AsVector2());
        }
        return (min, max);
    }

    /// <summary>Returns the offset that would bring the content back within its ends after <paramref name="movement"/>.</summary>
    private Vector2 CorrectionAfter(Vector2 movement)
    {
        if (Ends == ScrollEnds.Open)
            return Vector2.Zero;
        var (min, max) = ContentBounds();
        min += movement;
        max += movement;
        var window = Window.Local;
        return new Vector2(
            IsHorizontal ? Correct(min.X, max.X, window.XMin, window.XMax, startsAtMax: false) : 0,
            IsVertical ? Correct(min.Y, max.Y, window.YMin, window.YMax, startsAtMax: true) : 0
        );

        // Content smaller than the viewport is aligned to its start: the left, or the top.
        static float Correct(float min, float max, float windowMin, float windowMax, bool startsAtMax)
        {
            if (max - min <= windowMax - windowMin)
                return IgnoreTiny(startsAtMax ? windowMax - max : windowMin - min);
            return IgnoreTiny(
                min > windowMin ? windowMin - min
                : max < windowMax ? windowMax - max
                : 0
            );
        }

        static float IgnoreTiny(float distance) => MathF.Abs(distance) < 0.001f ? 0 : distance;
    }

    private float GetNormalised(int axis)
    {
        var (min, max) = ContentBounds();
        var window = Window.Local;
        var hidden = max[axis] - min[axis] - window.Size[axis];
        return hidden <= 0.001f ? (window.Position[axis] > min[axis] + 0.001f ? 1 : 0) : (window.Position[axis] - min[axis]) / hidden;
    }

    private void SetNormalised(int axis, float value)
    {
        if (float.IsNaN(value))
            return;
        var (min, max) = ContentBounds();
        var window = Window.Local;
        var hidden = max[axis] - min[axis] - window.Size[axis];
        var change = window.Position[axis] - value * hidden - min[axis];
        if (MathF.Abs(change) < 0.001f)
            return;
        var rect = Content.Rect;
        rect.AnchoredPosition = rect.AnchoredPosition.With(axis, rect.AnchoredPosition[axis] + change);
        Velocity = Velocity.With(axis, 0);
        wheelRemaining = wheelRemaining.With(axis, 0);
    }
}
