using System.Numerics;

namespace Engine.UI;

/// <summary>A value between two ends, shown by a bar or a handle, or both, and dragged by the player.</summary>
public class Slider : Control, IDrag, IDragMayBegin
{
    private float value;
    private Vector2 grip;

    public float Minimum
    {
        get;
        set
        {
            field = value;
            Value = Value;
            Show();
        }
    }

    public float Maximum
    {
        get;
        set
        {
            field = value;
            Value = Value;
            Show();
        }
    } = 1;

    public bool HasWholeSteps
    {
        get;
        set
        {
            field = value;
            Value = Value;
        }
    }

    /// <summary>Writing tells the listeners, if it changed anything.</summary>
    public float Value
    {
        get => value;
        set
        {
            if (float.IsNaN(value))
                return;
            value = Math.Clamp(value, Math.Min(Minimum, Maximum), Math.Max(Minimum, Maximum));
            if (HasWholeSteps)
                value = MathF.Round(value);
            if (this.value == value)
                return;
            this.value = value;
            Show();
            OnChange?.Invoke(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>The value from 0 to 1.</summary>
    public float NormalisedValue
    {
        get => Minimum == Maximum ? 0 : (Value - Minimum) / (Maximum - Minimum);
        set => Value = Minimum + (Maximum - Minimum) * value;
    }

    public bool IsVertical
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Stretches from the lower end to the value.</summary>
    public SceneObject? Fill
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Stands at the value.</summary>
    public SceneObject? Handle
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>What the slider was declared with. It stays when others stop listening.</summary>
    public Action<float>? OnChange { get; set; }

    public event Action<float>? Changed;

    public void RemoveListeners() => Changed = null;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!pointer.IsPrimary || !AcceptsInput)
            return;
        // A handle is taken where it is gripped; a press beside it brings it there.
        grip = Vector2.Zero;
        if (
            Handle is { HasRect: true } handle
            && handle.Rect.Contains(pointer.Position, pointer.Camera)
            && handle.Rect.TryGetPoint(pointer.Position, pointer.Camera, out var point)
        )
            grip = point - handle.Rect.Local.Center;
        else
            Follow(pointer);
    }

    public void OnDragMayBegin(PointerEvent pointer) => pointer.WaitsForThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.IsPrimary && AcceptsInput)
            Follow(pointer);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    private int Axis => IsVertical ? Axes.Y : Axes.X;

    private void Follow(PointerEvent pointer)
    {
        var track = ((Handle ?? Fill)?.Parent ?? Object).Rect;
        if (!track.TryGetPoint(pointer.Position, pointer.Camera, out var point))
            return;
        var local = track.Local;
        if (local.Size[Axis] > 0)
            NormalisedValue = Math.Clamp((point[Axis] - grip[Axis] - local.Position[Axis]) / local.Size[Axis], 0, 1);
    }

    private void Show()
    {
        var place = NormalisedValue;
        if (Fill is { } fill)
            fill.Rect.AnchorMax = fill.Rect.AnchorMax.With(Axis, place);
        if (Handle is not { } handle)
            return;
        handle.Rect.AnchorMin = handle.Rect.AnchorMin.With(Axis, place);
        handle.Rect.AnchorMax = handle.Rect.AnchorMax.With(Axis, place);
    }
}
