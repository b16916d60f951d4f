using System.Numerics;

namespace Engine.UI;

/// <summary>The canvases, group and masks that a drawable inherits from the objects above it.</summary>
internal record struct InheritedState
{
    /// <summary>
    /// The nearest canvas. <see cref="Ordering"/> is the one that decides the drawing order, <see cref="Root"/> the topmost.
    /// </summary>
    public Canvas? Canvas;
    public Canvas? Ordering;
    public Canvas? Root;

    public CanvasGroup? Group;
    public RectMask? Mask;

    /// <summary>The number of enabled <see cref="ShapeMask"/> components above the drawable.</summary>
    public int Shapes;
}

/// <summary>A component that changes how everything below its object is drawn.</summary>
internal interface IInheritedStateSource
{
    /// <summary>Changes what the component's own object and its descendants inherit.</summary>
    void Apply(ref InheritedState inherited) { }

    /// <summary>Changes what only the descendants inherit.</summary>
    void ApplyBelow(ref InheritedState inherited) { }
}

/// <summary>An axis-aligned box in world space.</summary>
internal readonly record struct Bounds(Vector2 Min, Vector2 Max)
{
    public static readonly Bounds Everything = new(new Vector2(float.MinValue), new Vector2(float.MaxValue));

    /// <summary>Returns whether the boxes overlap. Touching counts, so that an element without a size is not culled.</summary>
    public bool Intersects(Vector2 min, Vector2 max) => min.X <= Max.X && min.Y <= Max.Y && max.X >= Min.X && max.Y >= Min.Y;

    public bool Contains(Vector3 min, Vector3 max) => min.X >= Min.X && min.Y >= Min.Y && max.X <= Max.X && max.Y <= Max.Y;

    public Bounds And(Bounds other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));
}
