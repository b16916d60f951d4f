using System.Numerics;

/// <summary>
/// A slanted quad with a colour at each vertex. The vertices are indented by a fraction of the height, so that panels of any size
/// share one slant. Only the visible shape receives the pointer.
/// </summary>
public sealed class Trapezium : Graphic
{
    public float IndentPercentOfHeightTopLeft
    {
        get;
        set => Set(ref field, value);
    }

    public float IndentPercentOfHeightBottomLeft
    {
        get;
        set => Set(ref field, value);
    }

    public float IndentPercentOfHeightTopRight
    {
        get;
        set => Set(ref field, value);
    }

    public float IndentPercentOfHeightBottomRight
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The colour of the top left vertex. The graphic's own colour is ignored.</summary>
    public Color ColorTopLeft
    {
        get;
        set => Set(ref field, value);
    }

    public Color ColorBottomLeft
    {
        get;
        set => Set(ref field, value);
    }

    public Color ColorTopRight
    {
        get;
        set => Set(ref field, value);
    }

    public Color ColorBottomRight
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The background sprite, rotated so that its top points to the right.</summary>
    public Sprite? bgImage
    {
        get;
        set => Set(ref field, value);
    }

    protected override Texture? Texture => bgImage?.Texture;

    public void SetColor(Color newColor) => SetColors(newColor, newColor, newColor, newColor);

    public void SetColors(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight)
    {
        ColorTopLeft = topLeft;
        ColorTopRight = topRight;
        ColorBottomLeft = bottomLeft;
        ColorBottomRight = bottomRight;
    }

    protected override void Build(Mesh mesh)
    {
        var rect = this.Rect.Local;
        var uv = bgImage?.Uv ?? default;
        mesh.AddQuad(
            new Vertex(new Vector3(LeftAt(1), rect.YMax, 0), (Color32)ColorTopLeft, new Vector2(uv.XMin, uv.YMin)),
            new Vertex(new Vector3(RightAt(1), rect.YMax, 0), (Color32)ColorTopRight, new Vector2(uv.XMin, uv.YMax)),
            new Vertex(new Vector3(RightAt(0), rect.YMin, 0), (Color32)ColorBottomRight, new Vector2(uv.XMax, uv.YMax)),
            new Vertex(new Vector3(LeftAt(0), rect.YMin, 0), (Color32)ColorBottomLeft, new Vector2(uv.XMax, uv.YMin))
        );
    }

    protected override bool Covers(Vector2 point)
    {
        var rect = this.Rect.Local;
        var height = (point.Y - rect.YMin) / rect.Height;
        return point.X > LeftAt(height) && point.X < RightAt(height);
    }

    /// <summary>The left edge, from 0 at the foot to 1 at the top.</summary>
    private float LeftAt(float height) =>
        this.Rect.Local.XMin + float.Lerp(IndentPercentOfHeightBottomLeft, IndentPercentOfHeightTopLeft, height) * this.Rect.Height;

    private float RightAt(float height) =>
        this.Rect.Local.XMax - float.Lerp(IndentPercentOfHeightBottomRight, IndentPercentOfHeightTopRight, height) * this.Rect.Height;
}
