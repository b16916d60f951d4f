using System.Numerics;

namespace Engine;

/// <summary>
/// A rectangle given by its minimum corner and its size, which may be negative. Setting <see cref="X"/> moves the rectangle;
/// setting <see cref="XMin"/> moves only that edge.
/// </summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public Rect(Vector2 position, Vector2 size)
        : this(position.X, position.Y, size.X, size.Y) { }

    public static Rect FromEdges(float xMin, float yMin, float xMax, float yMax) => new(xMin, yMin, xMax - xMin, yMax - yMin);

    public float XMin
    {
        readonly get => X;
        set
        {
            Width = XMax - value;
            X = value;
        }
    }

    public float YMin
    {
        readonly get => Y;
        set
        {
            Height = YMax - value;
            Y = value;
        }
    }

    public float XMax
    {
        readonly get => X + Width;
        set => Width = value - X;
    }

    public float YMax
    {
        readonly get => Y + Height;
        set => Height = value - Y;
    }

    public Vector2 Position
    {
        readonly get => new(X, Y);
        set
        {
            X = value.X;
            Y = value.Y;
        }
    }

    public Vector2 Size
    {
        readonly get => new(Width, Height);
        set
        {
            Width = value.X;
            Height = value.Y;
        }
    }

    /// <summary>The centre. Setting it moves the rectangle and keeps its size.</summary>
    public Vector2 Center
    {
        readonly get => new(X + Width / 2, Y + Height / 2);
        set => Position = value - Size / 2;
    }

    /// <summary>Returns whether a point is inside. The minimum edges are included, the maximum edges are not.</summary>
    public readonly bool Contains(Vector2 point) => point.X >= XMin && point.X < XMax && point.Y >= YMin && point.Y < YMax;

    /// <summary>Returns whether the rectangles overlap. Touching edges do not count.</summary>
    public readonly bool Overlaps(Rect other) => other.XMin < XMax && XMin < other.XMax && other.YMin < YMax && YMin < other.YMax;
}
