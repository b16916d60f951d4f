using System.Numerics;

namespace Engine;

/// <summary>The data of a shape, which a view and a collider can share. Seen from the front, a triangle's vertices go clockwise.</summary>
/// <param name="Triangles">Three vertex indices for each triangle.</param>
/// <param name="Normals">One for each vertex, as are the texture coordinates.</param>
public sealed record TriangleMesh(Vector3[] Vertices, int[] Triangles, Vector3[] Normals, Vector2[] Uvs);
