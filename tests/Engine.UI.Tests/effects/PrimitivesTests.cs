using System.Numerics;

namespace Effects;

public class PrimitivesTests
{
    [Theory]
    [InlineData(PrimitiveType.Cube, 0.5f, 0.5f)]
    [InlineData(PrimitiveType.Sphere, 0.5f, 0.5f)]
    [InlineData(PrimitiveType.Cylinder, 1, 0.5f)]
    [InlineData(PrimitiveType.Quad, 0.5f, 0)]
    public void MeshAndColliderHaveTheSameSize(PrimitiveType type, float halfHeight, float halfDepth)
    {
        using var world = new World();
        using var scope = world.Enter();
        var primitive = world.Add(Primitives.Create(type, "Shape"));
        var positions = primitive.Get<MeshView>()!.Shape.Vertices.ToArray().Select(vertex => vertex.Position);
        Vector3.Distance(positions.Aggregate(Vector3.Max), new Vector3(0.5f, halfHeight, halfDepth)).ShouldBeLessThan(1e-5f);

        var physics = world.Get<Physics>();
        physics.CastRay(new Ray(new Vector3(0, 0, -5), Vector3.UnitZ), 10, layerMask: -1, out var hit).ShouldBeTrue();
        hit.Distance.ShouldBe(5 - halfDepth, tolerance: 1e-3);
        physics.CastRay(new Ray(new Vector3(0, halfHeight + 0.1f, -5), Vector3.UnitZ), 10, layerMask: -1, out _).ShouldBeFalse();
    }
}
