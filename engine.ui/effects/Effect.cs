using System.Numerics;

namespace Engine.UI;

/// <summary>The base of drawables that are not UI graphics: particles, lines and meshes. It can override its canvas's sorting.</summary>
public abstract class Effect : Drawable
{
    private bool isStale = true;

    /// <summary>The name of the effect's sorting layer. Null uses the canvas's layer.</summary>
    public string? SortingLayer
    {
        get;
        set => this.SetOrderProperty(ref field, value);
    }

    /// <summary>The order within the sorting layer. Null uses the canvas's order.</summary>
    public int? Order
    {
        get;
        set => this.SetOrderProperty(ref field, value);
    }

    /// <summary>Whether the vertices are in world space, and so stay where they are when the object moves.</summary>
    public bool IsInWorld
    {
        get;
        set
        {
            field = value;
            MarkVertices();
        }
    }

    public void MarkVertices() => isStale = true;

    private protected sealed override (string? Layer, int? Order) OwnOrder => (SortingLayer, Order);

    private protected sealed override Matrix4x4 MeshToWorld => IsInWorld ? Matrix4x4.Identity : Placement.ToWorld;

    private protected abstract void Build(Mesh mesh);

    private protected sealed override bool Refresh()
    {
        if (!isStale)
            return false;
        isStale = false;
        Build(Mesh);
        return true;
    }
}

/// <summary>Draws a mesh of triangles, lines or points that other code fills.</summary>
public sealed class MeshView : Effect
{
    public Texture? Picture { get; set; }

    protected internal override Texture? Texture => Picture;

    /// <summary>The mesh to draw. Call <see cref="Effect.MarkVertices"/> after changing it.</summary>
    public Mesh Shape => Mesh;

    /// <summary>Creates a white square of one unit around the origin, in the xy plane.</summary>
    public static MeshView Quad()
    {
        var quad = new MeshView();
        quad.Shape.AddRect(new Rect(-0.5f, -0.5f, 1, 1), new Rect(0, 0, 1, 1), (Color32)Color.White);
        return quad;
    }

    private protected override void Build(Mesh mesh) { }
}
