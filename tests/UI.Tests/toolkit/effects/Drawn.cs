using System.Numerics;

/// <summary>What reaches the GPU of one graphic with its effects.</summary>
internal static class Drawn
{
    /// <summary>The corners of a graphic of 100 by 40, with its middle at the origin.</summary>
    public static Vertex[] Corners(Graphic graphic, params MeshEffect[] effects)
    {
        using var page = new Page(new SceneObject { Rect = Rects.Center(100, 40), Components = [graphic, .. effects] });
        page.Step();
        var corners = page.Renderer.List!.Vertices.ToArray();
        foreach (ref var corner in corners.AsSpan())
            corner.Position -= new Vector3(200, 150, 0);
        return corners;
    }
}
