using System.Numerics;

/// <summary>Returns the vertices that a graphic produces with its effects.</summary>
internal static class GraphicMesh
{
    /// <summary>Builds a graphic of 100 by 40 units, centred on the origin.</summary>
    public static Vertex[] VerticesOf(Graphic graphic, params MeshEffect[] effects)
    {
        using var page = new Page(new SceneObject { Rect = Rects.Center(100, 40), Components = [graphic, .. effects] });
        page.Step();
        var vertices = page.Renderer.List!.Vertices.ToArray();
        foreach (ref var vertex in vertices.AsSpan())
            vertex.Position -= new Vector3(200, 150, 0);
        return vertices;
    }
}
