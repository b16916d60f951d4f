using System.Numerics;

namespace Engine.UI;

/// <summary>A horizontal control for a value between two limits. It shows the value with a fill bar, a handle or both.</summary>
public class Slider : Control, IDrag, IDragMayBegin
{
    private float value;
    private Vector2 grabOffset;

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

    /// <summary>The current value, clamped to the limits. Changing it raises <see cref="Changed"/>.</summary>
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

    /// <summary><see cref="Value"/> mapped to the range 0 to 1.</summary>
    public float NormalisedValue
    {
        get => Minimum == Maximum ? 0 : (Value - Minimum) / (Maximum - Minimum);
        set => Value = Minimum + (Maximum - Minimum) * value;
    }

    /// <summary>The object that is stretched from the minimum to the current value.</summary>
    public SceneObject? Fill
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The object that is placed at the current value.</summary>
    public SceneObject? Handle
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The change handler given in the slider's declaration.</summary>
    public Action<float>? OnChange { get; set; }

    public event Action<float>? Changed;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!pointer.IsPrimary || !AcceptsInput)
            return;
        // A press on the handle keeps its offset. A press elsewhere moves the handle there.
        grabOffset = Vector2.Zero;
        if (
            Handle is { HasRect: true } handle
            && handle.Rect.Contains(pointer.Position, pointer.Camera)
            && handle.Rect.TryGetLocalPoint(pointer.Position, pointer.Camera, out var point)
        )
            grabOffset = point - handle.Rect.Local.Center;
        else
            SetValueFrom(pointer);
    }

    public void OnDragMayBegin(PointerEvent pointer) => pointer.WaitsForThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.IsPrimary && AcceptsInput)
            SetValueFrom(pointer);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    private void SetValueFrom(PointerEvent pointer)
    {
        var track = ((Handle ?? Fill)?.Parent ?? Object).Rect;
        if (!track.TryGetLocalPoint(pointer.Position, pointer.Camera, out var point))
            return;
        var local = track.Local;
        if (local.Width > 0)
            NormalisedValue = Math.Clamp((point.X - grabOffset.X - local.X) / local.Width, 0, 1);
    }

    private void Show()
    {
        var position = NormalisedValue;
        if (Fill is { } fill)
            fill.Rect.AnchorMax = fill.Rect.AnchorMax.With(Axes.X, position);
        if (Handle is not { } handle)
            return;
        handle.Rect.AnchorMin = handle.Rect.AnchorMin.With(Axes.X, position);
        handle.Rect.AnchorMax = handle.Rect.AnchorMax.With(Axes.X, position);
    }
}
