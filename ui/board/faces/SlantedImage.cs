using System.Numerics;

/// <summary>Draws the part of a sprite below a rising diagonal, for the lower half of a card with two orders.</summary>
public sealed class SlantedImage : Image
{
    /// <summary>The line's height at both sides, as parts of the whole.</summary>
    private const float Left = 0.42f;
    private const float Right = 0.58f;

    /// <summary>Half the width of the soft edge, in units.</summary>
    private const float Softness = 0.4f;

    protected override void Build(Mesh mesh)
    {
        if (Sprite is not { } sprite)
            return;
        var area = this.Rect.Local;
        var uv = sprite.Uv;
        var solid = (Color32)Color;
        var soft = Softness / area.Height;
        var lowerLeft = Corner(0, Left - soft, solid);
        var lowerRight = Corner(1, Right - soft, solid);
        mesh.AddQuad(Corner(0, 0, solid), lowerLeft, lowerRight, Corner(1, 0, solid));
        mesh.AddQuad(lowerLeft, Corner(0, Left + soft, solid with { A = 0 }), Corner(1, Right + soft, solid with { A = 0 }), lowerRight);

        Vertex Corner(float x, float y, Color32 color) =>
            new(new Vector3(area.Position + new Vector2(x, y) * area.Size, 0), color, uv.Position + new Vector2(x, y) * uv.Size);
    }
}
