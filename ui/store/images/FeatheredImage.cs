using System.Numerics;

/// <summary>A picture whose edges fade out, so that it merges with the scene behind it.</summary>
public sealed class FeatheredImage : CoverImage
{
    private const int Cells = 32;

    /// <summary>The share of the way from the centre to the edge at which the fade begins.</summary>
    private const float SolidShare = 0.8f;

    protected override void Build(Mesh mesh)
    {
        var rect = this.Rect.Local;
        var uv = CroppedUv(rect.Size);
        for (var row = 0; row <= Cells; row++)
        {
            for (var column = 0; column <= Cells; column++)
            {
                var share = new Vector2(column, row) / Cells;
                var color = (Color32)(Color with { A = Color.A * OpacityAt(share) });
                var vertex = mesh.Add(new Vertex(new Vector3(rect.Position + share * rect.Size, 0), color, uv.Position + share * uv.Size));
                if (row == 0 || column == 0)
                    continue;
                var below = vertex - Cells - 1;
                mesh.AddTriangle(below - 1, below, vertex);
                mesh.AddTriangle(vertex, vertex - 1, below - 1);
            }
        }
    }

    /// <summary>The outline is a superellipse: between a circle and a square.</summary>
    private static float OpacityAt(Vector2 share)
    {
        const float exponent = 4.5f;
        var offset = Vector2.Abs(share * 2 - Vector2.One);
        var distance = MathF.Pow(MathF.Pow(offset.X, exponent) + MathF.Pow(offset.Y, exponent), 1 / exponent);
        return Ease.Smooth.At((1 - distance) / (1 - SolidShare));
    }
}
