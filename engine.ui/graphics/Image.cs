using System.Numerics;

namespace Engine.UI;

public enum ImageStyle
{
    /// <summary>The whole sprite is stretched over the rectangle.</summary>
    Plain,

    /// <summary>Nine-slice: the sprite's borders keep their width and only its middle stretches.</summary>
    Sliced,

    /// <summary>Only the part given by <see cref="Image.FillAmount"/> is shown.</summary>
    Filled,
}

public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,

    /// <summary>A radial fill that starts at the top.</summary>
    Clockwise,
    Anticlockwise,
}

/// <summary>Draws a sprite or, without one, a rectangle in a solid colour.</summary>
public class Image : Graphic, ILayoutElement
{
    private bool isBuiltFaded;

    public Image() { }

    public Image(Sprite? sprite) => Sprite = sprite;

    public Sprite? Sprite
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            var sizeDiffers = field?.Size != value?.Size;
            field = value;
            MarkVertices();
            if (sizeDiffers)
                MarkLayout();
        }
    }

    public ImageStyle Style
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>
    /// False leaves out the middle slice of a sliced image, where something else covers it. Software GL pays for every pixel.
    /// While a group fades the image, the middle is drawn, because it shows through the cover.
    /// </summary>
    public bool HasCentre
    {
        get;
        set => Set(ref field, value);
    } = true;

    /// <summary>Whether the sprite keeps its aspect ratio and is fitted into the rectangle instead of being stretched.</summary>
    public bool KeepsAspect
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Multiplies the width of a sliced sprite's borders.</summary>
    public float BorderScale
    {
        get;
        set => Set(ref field, value);
    } = 1;

    /// <summary>
    /// Scales a sliced sprite's borders by the rectangle's height over the sprite's, so the ends of a bar keep their shape.
    /// </summary>
    public bool ScalesBordersWithHeight
    {
        get;
        set => Set(ref field, value);
    }

    public FillDirection Fill
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The fraction that a filled image shows, from 0 to 1.</summary>
    public float FillAmount
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value || float.IsNaN(value))
                return;
            field = value;
            MarkVertices();
        }
    } = 1;

    protected internal override Texture? Texture => Sprite?.Texture;

    private bool IsFaded => Inherited.Group is { TotalAlpha: < 1 };

    LayoutSize ILayoutElement.Measure(int axis) =>
        Sprite is not { } sprite ? default
        : Style == ImageStyle.Sliced
            ? new LayoutSize(0, (axis == Axes.X ? sprite.Border.Horizontal : sprite.Border.Vertical) / sprite.PixelsPerUnit)
        : new LayoutSize(0, sprite.Size[axis]);

    private protected override bool IsMeshValidAt(in Matrix4x4 toWorld) => HasCentre || isBuiltFaded == IsFaded;

    protected override void Build(Mesh mesh)
    {
        isBuiltFaded = IsFaded;
        var rect = KeepsAspect && Sprite is { } sprite ? Within(this.Rect.Local, sprite.Size) : this.Rect.Local;
        var uv = Sprite?.Uv ?? default;
        var color = (Color32)Color;
        switch (Style)
        {
            case ImageStyle.Sliced when Sprite is { } sliced && sliced.Border != default:
                AddSlices(mesh, rect, sliced, color);
                break;
            case ImageStyle.Filled when FillAmount < 1:
                AddPart(mesh, rect, uv, color);
                break;
            default:
                mesh.AddRect(rect, uv, color);
                break;
        }
    }

    private Rect Within(Rect rect, Vector2 picture)
    {
        if (picture.X <= 0 || picture.Y <= 0)
            return rect;
        var size = picture * Math.Min(rect.Width / picture.X, rect.Height / picture.Y);
        return new Rect(rect.Position + (rect.Size - size) * this.Rect.Pivot, size);
    }

    private void AddSlices(Mesh mesh, Rect rect, Sprite sprite, Color32 color)
    {
        var scale = BorderScale * (ScalesBordersWithHeight ? rect.Height / sprite.Size.Y : 1);
        if (scale <= 0)
            return;
        var border = sprite.Border;
        var unit = sprite.PixelsPerUnit / scale;
        // Borders that do not fit shrink together, so that opposite corners never overlap.
        var across = border.Horizontal > 0 ? Math.Min(1, rect.Width * unit / border.Horizontal) : 1;
        var up = border.Vertical > 0 ? Math.Min(1, rect.Height * unit / border.Vertical) : 1;
        Span<float> x = [rect.XMin, rect.XMin + border.Left / unit * across, rect.XMax - border.Right / unit * across, rect.XMax];
        Span<float> y = [rect.YMin, rect.YMin + border.Bottom / unit * up, rect.YMax - border.Top / unit * up, rect.YMax];
        var uv = sprite.Uv;
        var texture = sprite.Texture;
        Span<float> u = [uv.XMin, uv.XMin + border.Left / texture.Width, uv.XMax - border.Right / texture.Width, uv.XMax];
        Span<float> v = [uv.YMin, uv.YMin + border.Bottom / texture.Height, uv.YMax - border.Top / texture.Height, uv.YMax];
        for (var i = 0; i < 3; i++)
        for (var j = 0; j < 3; j++)
            if (x[i + 1] > x[i] && y[j + 1] > y[j] && (HasCentre || isBuiltFaded || i != 1 || j != 1))
                mesh.AddRect(Rect.FromEdges(x[i], y[j], x[i + 1], y[j + 1]), Rect.FromEdges(u[i], v[j], u[i + 1], v[j + 1]), color);
    }

    private void AddPart(Mesh mesh, Rect rect, Rect uv, Color32 color)
    {
        if (FillAmount <= 0)
            return;
        if (Fill is FillDirection.Clockwise or FillDirection.Anticlockwise)
        {
            AddSector(mesh, rect, uv, color);
            return;
        }
        var part = Fill switch
        {
            FillDirection.Right => new Rect(0, 0, FillAmount, 1),
            FillDirection.Left => new Rect(1 - FillAmount, 0, FillAmount, 1),
            FillDirection.Up => new Rect(0, 0, 1, FillAmount),
            _ => new Rect(0, 1 - FillAmount, 1, FillAmount),
        };
        mesh.AddRect(PartOf(rect, part), PartOf(uv, part), color);
    }

    private static Rect PartOf(Rect whole, Rect part) => new(whole.Position + part.Position * whole.Size, part.Size * whole.Size);

    /// <summary>Adds a triangle fan for a radial fill, with one triangle for each eighth of the circle.</summary>
    private void AddSector(Mesh mesh, Rect rect, Rect uv, Color32 color)
    {
        var middle = mesh.Add(Corner(new Vector2(0.5f)));
        var before = mesh.Add(Corner(new Vector2(0.5f, 1)));
        var eighths = FillAmount * 8;
        for (var i = 0; i < eighths; i++)
        {
            var angle = Math.Min(i + 1, eighths) / 8 * MathF.Tau;
            var (sine, cosine) = MathF.SinCos(Fill == FillDirection.Clockwise ? angle : -angle);
            var reach = 0.5f / Math.Max(Math.Abs(sine), Math.Abs(cosine));
            var next = mesh.Add(Corner(new Vector2(0.5f + sine * reach, 0.5f + cosine * reach)));
            mesh.AddTriangle(middle, before, next);
            before = next;
        }

        Vertex Corner(Vector2 at) => new(new Vector3(rect.Position + at * rect.Size, 0), color, uv.Position + at * uv.Size);
    }
}
