using System.Numerics;

namespace Engine.UI;

/// <summary>
/// A plain <see cref="Image"/> that is drawn at least one pixel wide and high. Without multisampling, a thinner line vanishes
/// when it lies between the centres of two pixels.
/// </summary>
public sealed class Hairline : Image
{
    private float builtScale;

    protected override void Build(Mesh mesh)
    {
        builtScale = PixelsPerUnit(Placement.ToWorld);
        if (builtScale <= 0)
            return;
        var rect = this.Rect.Local;
        var size = Vector2.Max(rect.Size, new Vector2(1 / builtScale));
        mesh.AddRect(new Rect(rect.Center - size / 2, size), Sprite?.Uv ?? default, (Color32)Color);
    }

    private protected override bool IsMeshValidAt(in Matrix4x4 toWorld) => PixelsPerUnit(toWorld) == builtScale;
}
