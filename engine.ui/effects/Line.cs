using System.Numerics;

namespace Engine.UI;

/// <summary>Draws a strip through a list of points, such as the trail of a projectile.</summary>
public sealed class Line : Effect
{
    public Texture? Picture { get; set; }

    /// <summary>The points of the line. Call <see cref="Effect.MarkVertices"/> after changing them.</summary>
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

    /// <summary>The colours along the line, from the first point to the last.</summary>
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
            var fraction = (float)i / (Points.Count - 1);
            var color = (Color32)Colors.At(fraction);
            var lower = mesh.Add(new Vertex(Points[i] - aside, color, new Vector2(fraction, 0)));
            mesh.Add(new Vertex(Points[i] + aside, color, new Vector2(fraction, 1)));
            if (i == 0)
                continue;
            mesh.AddTriangle(lower - 2, lower - 1, lower + 1);
            mesh.AddTriangle(lower + 1, lower, lower - 2);
        }
    }
}
