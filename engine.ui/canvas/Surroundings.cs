using System.Numerics;

namespace Engine.UI;

/// <summary>What a drawable inherits from the objects above it.</summary>
internal record struct Surroundings
{
    /// <summary>The nearest canvas, the one whose order counts, and the topmost one.</summary>
    public Canvas? Canvas;
    public Canvas? Ordering;
    public Canvas? Root;

    public CanvasGroup? Group;
    public RectMask? Mask;

    /// <summary>How many masks by shape stand around it.</summary>
    public int Shapes;
}

/// <summary>A component that changes how everything below its object is drawn.</summary>
internal interface ISurroundings
{
    /// <summary>For its own object and all below.</summary>
    void Apply(ref Surroundings around) { }

    /// <summary>For all below its object.</summary>
    void ApplyBelow(ref Surroundings around) { }
}

/// <summary>An upright box in the world.</summary>
internal readonly record struct Bounds(Vector2 Min, Vector2 Max)
{
    public static readonly Bounds Everything = new(new Vector2(float.MinValue), new Vector2(float.MaxValue));

    /// <summary>Touching counts, so that an element without a size is seen.</summary>
    public bool Meets(Vector2 min, Vector2 max) => min.X <= Max.X && min.Y <= Max.Y && max.X >= Min.X && max.Y >= Min.Y;

    public bool Contains(Vector3 min, Vector3 max) => min.X >= Min.X && min.Y >= Min.Y && max.X <= Max.X && max.Y <= Max.Y;

    public Bounds And(Bounds other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));
}
