using System.Numerics;

namespace Engine.UI;

/// <summary>What is drawn among the graphics without being one: particles, lines, meshes. It may have a place of its own in the order.</summary>
public abstract class Effect : Drawable
{
    private bool isStale = true;

    /// <summary>The name of a sorting layer; absent for that of the canvas.</summary>
    public string? SortingLayer
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                MarkOrder();
            }
        }
    }

    /// <summary>Absent for that of the canvas.</summary>
    public int? Order
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                MarkOrder();
            }
        }
    }

    /// <summary>The corners are places in the world, and stay there when the object moves.</summary>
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

    private protected sealed override Matrix4x4 Place => IsInWorld ? Matrix4x4.Identity : Placement.ToWorld;

    private protected abstract void Build(Mesh mesh);

    private protected sealed override bool Refresh()
    {
        if (!isStale)
            return false;
        isStale = false;
        Build(Mesh);
        return true;
    }

    private void MarkOrder()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).MarkOrder();
    }
}

/// <summary>Draws triangles, lines or points that others fill in.</summary>
public sealed class MeshView : Effect
{
    public Texture? Picture { get; set; }

    protected internal override Texture? Texture => Picture;

    /// <summary>Call <see cref="Effect.MarkVertices"/> after a change.</summary>
    public Mesh Shape => Mesh;

    private protected override void Build(Mesh mesh) { }
}

/// <summary>A band through some points, such as the trail behind something that flies.</summary>
public sealed class Line : Effect
{
    public Texture? Picture { get; set; }

    /// <summary>Call <see cref="Effect.MarkVertices"/> after a change.</summary>
    public List<Vector3> Points { get; } = [];

    public float Width
    {
        get;
        set
        {
            field = value;
            MarkVertices();
        }
    } = 1;

    /// <summary>From the first point to the last.</summary>
    public Gradient Colors
    {
        get;
        set
        {
            field = value;
            MarkVertices();
        }
    } = new();

    protected internal override Texture? Texture => Picture;

    private protected override void Build(Mesh mesh)
    {
        mesh.Clear();
        if (Points.Count < 2)
            return;
        for (var i = 0; i < Points.Count; i++)
        {
            var along = Points[Math.Min(i + 1, Points.Count - 1)] - Points[Math.Max(i - 1, 0)];
            var aside = new Vector3(new Vector2(-along.Y, along.X).Normalised() * Width / 2, 0);
            var place = (float)i / (Points.Count - 1);
            var color = (Color32)Colors.At(place);
            var lower = mesh.Add(new Vertex(Points[i] - aside, color, new Vector2(place, 0)));
            mesh.Add(new Vertex(Points[i] + aside, color, new Vector2(place, 1)));
            if (i == 0)
                continue;
            mesh.AddTriangle(lower - 2, lower - 1, lower + 1);
            mesh.AddTriangle(lower + 1, lower, lower - 2);
        }
    }
}
