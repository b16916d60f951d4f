using System.Numerics;

namespace Engine.UI;

/// <summary>Each shape is one unit wide and centred on its origin. The cylinder is two units high along y; the quad faces -z.</summary>
public enum PrimitiveType
{
    Cube,
    Sphere,
    Cylinder,
    Quad,
}

/// <summary>Simple solids for tools and debug views. Their shading is part of the vertex colours, so it turns with them.</summary>
public static class Primitives
{
    private const int Segments = 12;
    private const int SphereRings = 6;

    private static readonly Vector3 ToLight = Vector3.Normalize(new Vector3(-0.35f, 0.8f, -0.5f));
    private static readonly TriangleMesh Cube = CreateCube();
    private static readonly TriangleMesh Sphere = Revolve([.. Enumerable.Range(0, SphereRings + 1).Select(SphereRing)]);
    private static readonly TriangleMesh Quad = CreateFaces([-Vector3.UnitZ], distance: 0);

    // Each rim is listed twice, since the cap and the side have different normals there.
    private static readonly TriangleMesh Cylinder = Revolve([
        (new(0, -1), -Vector2.UnitY),
        (new(0.5f, -1), -Vector2.UnitY),
        (new(0.5f, -1), Vector2.UnitX),
        (new(0.5f, 1), Vector2.UnitX),
        (new(0.5f, 1), Vector2.UnitY),
        (new(0, 1), Vector2.UnitY),
    ]);

    /// <summary>The default shader with the depth test on. Shared, so do not set values on it.</summary>
    public static Material Solid { get; } = new(Shader.Default) { UsesDepth = true };

    /// <summary>An object with a white <see cref="MeshView"/>. Set the view's tint to colour it.</summary>
    /// <param name="material">Null uses <see cref="Solid"/>.</param>
    public static SceneObject Create(PrimitiveType type, string name, Material? material = null, bool hasCollider = true)
    {
        var mesh = type switch
        {
            PrimitiveType.Cube => Cube,
            PrimitiveType.Sphere => Sphere,
            PrimitiveType.Cylinder => Cylinder,
            _ => Quad,
        };
        var view = new MeshView { Material = material ?? Solid };
        view.Show(mesh);
        var primitive = new SceneObject(name) { Components = [view] };
        if (hasCollider)
            primitive.Add(CreateCollider(type, mesh));
        return primitive;
    }

    /// <summary>Replaces what a view draws with a shaded mesh, or with nothing.</summary>
    public static void Show(this MeshView view, TriangleMesh? mesh)
    {
        view.Shape.Clear();
        view.MarkVertices();
        if (mesh is null)
            return;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var brightness = 0.75f + 0.25f * Vector3.Dot(mesh.Normals[i], ToLight);
            view.Shape.Add(new Vertex(mesh.Vertices[i], (Color32)new Color(brightness, brightness, brightness), mesh.Uvs[i]));
        }
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
            view.Shape.AddTriangle((uint)mesh.Triangles[i], (uint)mesh.Triangles[i + 1], (uint)mesh.Triangles[i + 2]);
    }

    private static Collider CreateCollider(PrimitiveType type, TriangleMesh mesh) =>
        type switch
        {
            PrimitiveType.Cube => new BoxCollider(),
            PrimitiveType.Sphere => new SphereCollider(),
            _ => new MeshCollider { Mesh = mesh },
        };

    private static TriangleMesh CreateCube() =>
        CreateFaces([Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ], distance: 0.5f);

    private static TriangleMesh CreateFaces(Vector3[] normals, float distance)
    {
        Vector2[] square = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
        var vertices = normals.SelectMany(normal => square.Select(uv => (Normal: normal, Uv: uv))).ToArray();
        return new TriangleMesh(
            [.. vertices.Select(it => Vector3.Transform(new Vector3(it.Uv - new Vector2(0.5f), -distance), Quaternion.Facing(-it.Normal)))],
            [.. normals.SelectMany(static (_, face) => Triangulate(4 * face, 4 * face + 1, 4 * face + 2, 4 * face + 3))],
            [.. vertices.Select(static it => it.Normal)],
            [.. vertices.Select(static it => it.Uv)]
        );
    }

    private static (Vector2 Point, Vector2 Normal) SphereRing(int ring)
    {
        var (sin, cos) = MathF.SinCos(MathF.PI * ring / SphereRings);
        return (new Vector2(sin, -cos) / 2, new Vector2(sin, -cos));
    }

    /// <summary>Turns an outline, given as radius and height from the bottom up, about the y axis.</summary>
    private static TriangleMesh Revolve((Vector2 Point, Vector2 Normal)[] outline)
    {
        const int Row = Segments + 1;
        var indices = Enumerable.Range(0, outline.Length * Row).ToArray();
        return new TriangleMesh(
            [.. indices.Select(i => Turn(outline[i / Row].Point, i % Row))],
            [.. indices[..^Row].Where(static i => i % Row < Segments).SelectMany(static i => Triangulate(i, i + Row, i + Row + 1, i + 1))],
            [.. indices.Select(i => Turn(outline[i / Row].Normal, i % Row))],
            [.. indices.Select(i => new Vector2(i % Row, i / Row) / new Vector2(Segments, outline.Length - 1))]
        );

        static Vector3 Turn(Vector2 point, int segment)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * segment / Segments);
            return new Vector3(point.X * cos, point.Y, point.X * sin);
        }
    }

    private static int[] Triangulate(int first, int second, int third, int fourth) => [first, second, third, third, fourth, first];
}
