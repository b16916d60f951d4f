using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Art;

/// <summary>
/// A single-channel image that covers a region of a picture. <see cref="Unit"/> converts card units to its pixels.
/// </summary>
/// <remarks>There is a margin around the values, so that neighbours and whole groups of eight can be read past every
/// edge.</remarks>
public sealed class Plane
{
    private const int Margin = 8;

    private readonly float[] values;

    public Plane(int width, int height, float unit, int left = 0, int top = 0)
    {
        Width = width;
        Height = height;
        Unit = unit;
        Left = left;
        Top = top;
        Stride = (width + 7) / 8 * 8 + Margin;
        values = new float[Stride * (height + 2) + 2 * Margin];
    }

    public int Width { get; }

    public int Height { get; }

    public float Unit { get; }

    /// <summary>Where the piece lies in the whole picture, in pixels.</summary>
    public int Left { get; }

    public int Top { get; }

    /// <summary>The distance from a pixel to the one below it.</summary>
    public int Stride { get; }

    public float this[int x, int y]
    {
        get => values[At(x, y)];
        set => values[At(x, y)] = value;
    }

    public float this[int at]
    {
        get => values[at];
        set => values[at] = value;
    }

    public int At(int x, int y) => (y + 1) * Stride + Margin + x;

    public Span<float> Row(int y) => values.AsSpan(At(0, y), Width);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Wide Read(int at) => Vector256.Create(values, at);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Write(int at, Wide value) => value.CopyTo(values, at);

    /// <summary>Reads eight values at the given offsets from the plane's first pixel.</summary>
    public Wide Gather(WholeWide places, int further = 0)
    {
        var first = values.AsSpan(At(0, 0) + further);
        return Vector256.Create(
            first[places[0]],
            first[places[1]],
            first[places[2]],
            first[places[3]],
            first[places[4]],
            first[places[5]],
            first[places[6]],
            first[places[7]]
        );
    }

    /// <summary>Returns a new plane with the same size and position.</summary>
    public Plane Like() => new(Width, Height, Unit, Left, Top);

    public Plane Copy()
    {
        var copy = Like();
        values.CopyTo(copy.values);
        return copy;
    }

    public Plane Filled(float value)
    {
        values.AsSpan().Fill(value);
        return this;
    }

    public void CopyFrom(Plane other) => other.values.CopyTo(values);

    /// <summary>Calls <paramref name="paint"/> with the index of each group of eight pixels.</summary>
    public void ForEach(Action<int> paint)
    {
        for (var y = 0; y < Height; y++)
        for (int at = At(0, y), end = at + Width; at < end; at += 8)
            paint(at);
    }

    /// <summary>
    /// Calls <paramref name="paint"/> with the index of each group of eight pixels, and their x and y in picture units.
    /// </summary>
    public void ForEach(Action<int, Wide, Wide> paint, int fromRow = 0)
    {
        for (var y = Math.Max(0, fromRow); y < Height; y++)
        {
            var v = Same((Top + y) / Unit);
            for (var x = 0; x < Width; x += 8)
                paint(At(x, y), (Steps + (Left + x)) * (1 / Unit), v);
        }
    }

    /// <summary>Puts the outermost values into the margin, up to four deep at the sides, for formulas that look at neighbours.</summary>
    public void ExtendEdges(int deep = 1)
    {
        for (var y = 0; y < Height; y++)
        {
            values.AsSpan(At(-deep, y), deep).Fill(values[At(0, y)]);
            values.AsSpan(At(Width, y), deep).Fill(values[At(Width - 1, y)]);
        }
        values.AsSpan(At(0, 0), Width).CopyTo(values.AsSpan(At(0, -1)));
        values.AsSpan(At(0, Height - 1), Width).CopyTo(values.AsSpan(At(0, Height)));
    }
}
