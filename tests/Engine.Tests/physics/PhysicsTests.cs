using System.Numerics;

public sealed class PhysicsTests : IDisposable
{
    private const int Ground = 1 << 3;
    private const int Things = 1 << 4;
    private const int All = -1;
    private readonly World world = new();
    private readonly Physics physics;

    public PhysicsTests()
    {
        physics = world.Get<Physics>();
        var hills = new float[11, 11];
        for (var x = 0; x < 11; x++)
        for (var z = 0; z < 11; z++)
            hills[x, z] = x;
        world.Add(new SceneObject("Hills") { Layer = 3, Components = [new HeightField { Heights = hills }] });
        world.Add(
            new SceneObject("Box")
            {
                Layer = 4,
                Placement =
                {
                    Position = new(5, 20, 5),
                    Rotation = Quaternion.About(Vector3.UnitY, 45),
                    Scale = new(2, 1, 2),
                },
                Components = [new BoxCollider()],
            }
        );
        world.Add(
            new SceneObject("Ball")
            {
                Layer = 4,
                Placement = { Position = new(5, 30, 5) },
                Components = [new SphereCollider { Radius = 2 }],
            }
        );
    }

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(5, 50, 5, 0, -1, 0, All, "Ball", 32)]
    [InlineData(5, 25, 5, 0, -1, 0, All, "Box", 20.5)]
    [InlineData(5, 25, 5, 0, -1, 0, Ground, "Hills", 5)]
    [InlineData(3.5, 25, 5, 0, -1, 0, All, "Hills", 3.5)]
    [InlineData(3.7, 25, 5, 0, -1, 0, All, "Box", 20.5)] // its corner, since it is turned
    [InlineData(5, 30, 5, 0, -1, 0, All, "Box", 20.5)] // from inside the ball
    [InlineData(9, 1, 5, 0, 1, 0, All, null, 0)] // from below the ground
    [InlineData(12, 25, 5, 0, -1, 0, All, null, 0)] // beside it
    public void ARayHitsTheFirstColliderOfItsLayers(
        float x,
        float y,
        float z,
        float dx,
        float dy,
        float dz,
        int layers,
        string? name,
        float height
    )
    {
        physics.CastRay(new Ray(new(x, y, z), new(dx, dy, dz)), 100, layers, out var hit).ShouldBe(name is not null);
        if (name is null)
            return;
        hit.Object.Name.ShouldBe(name);
        hit.Point.Y.ShouldBe(height, 0.001);
        hit.Distance.ShouldBe(y - height, 0.001);
    }

    [Fact]
    public void ARayAcrossASlopeFindsWhereItEnters()
    {
        physics.CastRay(new Ray(new(0, 4, 5), Vector3.UnitX), 100, Ground, out var hit).ShouldBeTrue();
        hit.Point.X.ShouldBe(4, 0.001);
        physics.CastRay(new Ray(new(0, 4, 5), Vector3.UnitX), 3.9f, Ground, out _).ShouldBeFalse();
    }

    [Fact]
    public void ASphereCastHitsACollidersEdgeThatARayMisses()
    {
        var path = new Ray(new(7.5f, 50, 5), -Vector3.UnitY);
        physics.CastRay(path, 100, Things, out _).ShouldBeFalse();
        physics.CastSphere(path, 1, 100, Things, out var hit).ShouldBeTrue();
        hit.Object.Name.ShouldBe("Ball");
        Vector3.Distance(hit.Point, new(5, 30, 5)).ShouldBe(2, 0.001);
        Vector3.Distance(hit.Point, path.At(hit.Distance)).ShouldBe(1, 0.001);
    }

    [Fact]
    public void OnlyActiveCollidersAreHit()
    {
        physics.OverlapsSphere(new(5, 27, 5), 1.1f, All).ShouldBeTrue();
        physics.OverlapsSphere(new(5, 27, 5), 0.9f, All).ShouldBeFalse();
        world.FindNamed("Ball")!.IsActive = false;
        physics.OverlapsSphere(new(5, 27, 5), 1.1f, All).ShouldBeFalse();
    }
}
