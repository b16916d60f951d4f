using System.Numerics;

public class PhysicsUtilTests : WorldTest
{
    private void Stand(string name, int layer, Vector3 position, Collider shape)
    {
        var it = new SceneObject(name) { Layer = layer, Components = [shape] };
        it.Placement.Position = position;
        World.Add(it);
    }

    [Fact]
    public void TheFloorHeightIsThatOfTheHighestCollider()
    {
        Stand("Ground", Layers.TerrainBit, new(-5, 2, -5), new HeightField { CellSize = 10 });
        Stand("Roof", Layers.DefaultBit, new(0, 8, 0), new BoxCollider { Size = new(4, 1, 4) });
        const int all = Layers.TerrainMask | Layers.DefaultMask;

        PhysicsUtil.GetFloorHeight(new(0, 20, 0), all, 50).ShouldBe(8.5f, 0.01);
        PhysicsUtil.GetFloorHeight(new(0, 20, 0), Layers.TerrainMask, 50, 0.1f).ShouldBe(2, 0.01);
        PhysicsUtil.GetFloorHeight(new(99, 20, 0), all, 50).ShouldBe(-80);

        PhysicsUtil.GetCeilingHeight(out var isGround, new(0, 3, 0), all, 50).ShouldBe(7.5f, 0.01);
        isGround.ShouldBeFalse();
        PhysicsUtil.GetCeilingHeight(out _, new(99, 3, 0), all, 50).ShouldBe(53);
        PhysicsUtil.GetFloorHeightWithCeilingFirst(new(0, 4, 0), all, 20).ShouldBe(2, 0.01);
    }

    [Fact]
    public void ABlockingLayerMovesNoTarget()
    {
        Stand("Card", Layers.WaterBit, new(0, 0, 5), new SphereCollider { Radius = 1 });
        var target = Vector3.Zero;
        var ray = new Ray(Vector3.Zero, Vector3.UnitZ);
        PhysicsUtil.ScreenToWorld(ray, Layers.WaterMask, ref target).ShouldBeTrue();
        target.Z.ShouldBe(4, 0.01);
        Stand("Panel", Layers.DefaultBit, new(0, 0, 2), new SphereCollider());
        target = Vector3.Zero;
        PhysicsUtil.ScreenToWorld(ray, Layers.WaterMask, ref target).ShouldBeTrue();
        target.ShouldBe(Vector3.Zero);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(4.5f, true)]
    [InlineData(10, true)]
    [InlineData(12, false)]
    public void ACapsuleIsCheckedFromEndToEnd(float x, bool isHit)
    {
        Stand("Post", Layers.DefaultBit, new(x, 0, 0), new SphereCollider { Radius = 0.2f });
        PhysicsUtil.CheckCapsule(Vector3.Zero, new(10, 0, 0), 0.5f, Layers.DefaultMask).ShouldBe(isHit);
    }
}
