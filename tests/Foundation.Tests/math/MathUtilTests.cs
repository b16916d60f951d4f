using System.Numerics;

public class MathUtilTests
{
    private static readonly Vector3 Origin = Vector3.Zero;

    [Fact]
    public void ALineEndsAndARayDoesNot()
    {
        Vector3 end = new(4, 0, 0),
            behind = new(-2, 3, 0);
        MathUtil.NearestPointOnLine(Origin, end, behind).ShouldBe(Origin);
        MathUtil.NearestPointOnLine(Origin, end, new(3, 9, 9)).ShouldBe(new Vector3(3, 0, 0));
        MathUtil.NearestPointOnRay(new Ray(Origin, end), behind).ShouldBe(new Vector3(-2, 0, 0));
        MathUtil.NearestPointOnLineIgnoringY(Origin, new(4, 8, 0), new(1, -50, 2)).ShouldBe(new Vector3(1, 2, 0));
    }

    [Theory]
    [InlineData(-5, true, 3)] // towards the sphere
    [InlineData(1, true, 0)] // from inside
    [InlineData(5, false, -1)] // away from it
    public void ARayIntersectsASphere(float x, bool meets, float distance)
    {
        Vector3 point = default;
        var magnitude = -1f;
        MathUtil.IntersectRaySphere(new Ray(new(x, 0, 0), Vector3.UnitX), Origin, 2, ref point, ref magnitude).ShouldBe(meets);
        magnitude.ShouldBe(distance);
    }

    [Theory]
    [InlineData(0, 2, 0, 1, 2, 0, 2)] // crossing above
    [InlineData(5, 0, -1, 5, 0, 1, 1)] // past the end
    [InlineData(0, 3, 0, 4, 3, 0, 3)] // side by side
    public void FindsTheShortestSegmentBetweenTwoLines(float ax, float ay, float az, float bx, float by, float bz, float expected)
    {
        MathUtil.LineToLineDistance(Origin, new(4, 0, 0), new(ax, ay, az), new(bx, by, bz), out var way).ShouldBe(expected, 0.0001);
        way.Length().ShouldBe(expected, 0.0001);
    }

    [Theory]
    [InlineData(0, 0, 5, true)]
    [InlineData(2.4f, 0, 5, false)] // a cone of radius 1 to 3 is 2 wide here, and the ball 0.25
    [InlineData(2.2f, 0, 5, true)]
    [InlineData(0, 0, 10.2f, true)]
    [InlineData(0, 0, 10.3f, false)]
    [InlineData(0, 0, -0.3f, false)]
    public void ASphereIntersectsACone(float x, float y, float z, bool touches) =>
        MathUtil.IsPointInCone(new(x, y, z), 0.25f, Origin, Vector3.UnitZ, 10, 1, 3, out _).ShouldBe(touches);

    [Fact]
    public void InfluenceFallsFromTheInnerToTheOuterRadius() =>
        new[] { 1f, 2, 3, 3.1f }
            .Select(x => MathUtil.CalculateInnerOuterRadiusInfluence(new(x, 0, 0), Origin, 1, 3))
            .ShouldBe([1, 0.5f, 0, -1]);

    [Fact]
    public void DirectionsBecomeAngles()
    {
        Vector3.UnitX.GetYAngle().ShouldBe(90);
        new Vector3(0, 0, -1).GetYAngle().ShouldBe(180);
        var direction = new Vector3(1, 2, -3).Normalised();
        Vector3.Distance(Vector3.Transform(Vector3.UnitZ, direction.AlignToDir()), direction).ShouldBeLessThan(0.0001f);
        var angles = direction.GetXYAngles();
        Vector3
            .Distance(Vector3.Transform(Vector3.UnitZ, Quaternion.FromEuler(angles.X, angles.Y, 0)), direction)
            .ShouldBeLessThan(0.0001f);
    }

    [Fact]
    public void RectanglesGrowAndMoveAboutTheirCentre()
    {
        new Rect(0, 0, 2, 2).MinSize(4, 1).ShouldBe(new Rect(-1, 0, 4, 2));
        new Rect(0, 0, 4, 4).MaxSize(2, 10).ShouldBe(new Rect(1, 0, 2, 4));
        RectExt.unit.AspectCorrect(new(2000, 1000)).ShouldBe(new Rect(0.25f, 0, 0.5f, 1));
        new Rect(-1, 0, 9, 1).Clamp(new Rect(0, 0, 5, 5)).ShouldBe(new Rect(0, 0, 9, 1));
        new Rect(7, 0, 2, 1).Clamp(new Rect(0, 0, 5, 5)).ShouldBe(new Rect(3, 0, 2, 1));
    }
}
