using System.Numerics;

public class MotionTests
{
    [Fact]
    public void ARotatorLoopsAlongItsCurve()
    {
        using var world = new World(randomSeed: 1);
        var turning = new ObjectRotator { m_rotcurve = Curve.Linear(0, 0, 1, 360), m_speed = 2 };
        var still = new ObjectRotator();
        foreach (var rotator in new[] { turning, still })
            world.Add(new SceneObject { Components = [rotator] }).Placement.LocalRotation = Quaternion.FromEuler(10, 20, 30);
        world.Step(2.5);
        turning.Placement.LocalRotation.ToEuler().ShouldBeNear(new(10, 20, 90), 0.01f);
        still.Placement.LocalRotation.ToEuler().ShouldBeNear(new(10, 20, 1), 0.01f);
    }

    [Fact]
    public void AWiggleDriftsAboutItsPlaceAndNeverBeyondItsReach()
    {
        using var world = new World(randomSeed: 1);
        var drifting = world.Add(new SceneObject { Components = [new Wiggle { speed = 0.1f }] }).Placement;
        drifting.Position = new(300, 200, 5);
        drifting.Object.IsActive = false;
        drifting.Object.IsActive = true;
        var places = new List<Vector3>();
        for (var i = 0; i < 500; i++)
        {
            world.Step(0.02);
            places.Add(drifting.Position - new Vector3(300, 200, 5));
        }
        places.ShouldAllBe(static place => Math.Abs(place.X) <= 2 && Math.Abs(place.Y) <= 2 && place.Z == 0);
        places.Max(static place => place.Length()).ShouldBeGreaterThan(0.3f);
    }
}
