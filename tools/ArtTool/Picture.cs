using SkiaSharp;

namespace Art;

/// <summary>
/// An image being painted: linear light in three planes, and how much of the sky's light still passes. Layers are drawn from back
/// to front, and lengths are in card units.
/// </summary>
public sealed class Picture
{
    public Picture(float width, float height, float unit, int seed, Icons icons, bool transparent = false)
    {
        Width = width;
        Height = height;
        Seed = seed;
        Icons = icons;
        Transparent = transparent;
        int w = (int)MathF.Round(width * unit);
        int h = (int)MathF.Round(height * unit);
        Red = new(w, h, unit);
        Green = new(w, h, unit);
        Blue = new(w, h, unit);
        Open = new Plane(w, h, unit).Filled(1);
        SeededRandom = new(seed * 77 + 13);
    }

    public float Width { get; }

    public float Height { get; }

    public float Unit => Red.Unit;

    public int Seed { get; }

    public Icons Icons { get; }

    public SeededRandom SeededRandom { get; }

    /// <summary>Whether unpainted areas become transparent, as for UI sprites.</summary>
    public bool Transparent { get; }

    public Plane Red { get; private set; }

    public Plane Green { get; private set; }

    public Plane Blue { get; private set; }

    public Plane Open { get; }

    /// <summary>The coverage of the subject, which is saved as a cut-out that overlaps the card's frame.</summary>
    public Plane? Figure { get; private set; }

    public Light Light { get; set; } = new();

    /// <summary>The colour that distant things fade to.</summary>
    public Colour Haze { get; set; }

    /// <summary>The brightness far from the light source.</summary>
    public float Ambient { get; set; } = 1;

    public WideColour At(int at) => new(Red.Read(at), Green.Read(at), Blue.Read(at));

    public void Set(int at, WideColour colours)
    {
        Red.Write(at, colours.Red);
        Green.Write(at, colours.Green);
        Blue.Write(at, colours.Blue);
    }

    public void Cover(int at, WideColour colours, Wide amount) => Set(at, WideColour.Mix(At(at), colours, amount));

    /// <summary>Paints over pixels, and blocks the sky's light for later layers.</summary>
    public void Block(int at, WideColour colours, Wide amount)
    {
        Cover(at, colours, amount);
        Open.Write(at, Open.Read(at) * (1f - amount));
    }

    public void Shine(int at, WideColour colours) => Set(at, At(at) + colours);

    public void Replace(Plane red, Plane green, Plane blue) => (Red, Green, Blue) = (red, green, blue);

    public Plane MarkFigure() => Figure ??= Red.Like();

    /// <summary>How much of the scene's light reaches a place: all at the source, <see cref="Ambient"/> far away.</summary>
    public Wide Reach(Wide u, Wide v)
    {
        var distance = Hypot((u - Light.X) * 0.9f, v - Light.Y) * (1 / (Light.Radius * 2.6f));
        return Mix(Ambient, 1, 1f / (distance * distance + 1f));
    }

    /// <summary>Fills shapes, and returns the coverage of each pixel.</summary>
    public Plane Stencil(Action<SKCanvas, SKPaint> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Red.Width, Red.Height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(Unit);
        draw(canvas, paint);
        canvas.Flush();
        var plane = Red.Like();
        for (var y = 0; y < plane.Height; y++)
        {
            var from = bitmap.GetPixelSpan().Slice(y * bitmap.RowBytes, plane.Width);
            var to = plane.Row(y);
            for (var x = 0; x < to.Length; x++)
                to[x] = from[x] * (1 / 255f);
        }
        return plane;
    }

    public Plane Stencil(IEnumerable<Shape> shapes) =>
        Stencil(
            (canvas, paint) =>
            {
                foreach (var shape in shapes)
                    shape.Fill(canvas, paint, Icons);
            }
        );

    /// <summary>
    /// Calls <paramref name="paint"/> for each group of eight pixels where <paramref name="piece"/> overlaps the image.
    /// </summary>
    public void ForEach(Plane piece, Action<int, int, Wide, Wide> paint)
    {
        for (int y = Math.Max(0, -piece.Top), bottom = Math.Min(piece.Height, Red.Height - piece.Top); y < bottom; y++)
        {
            var v = Same((piece.Top + y) / Unit);
            for (int x = Math.Max(0, -piece.Left), right = Math.Min(piece.Width, Red.Width - piece.Left); x < right; x += 8)
                paint(piece.At(x, y), Red.At(piece.Left + x, piece.Top + y), (Steps + (piece.Left + x)) * (1 / Unit), v);
        }
    }
}

public enum Disc
{
    None,
    Sun,
    Moon,
    Eclipse,
}
