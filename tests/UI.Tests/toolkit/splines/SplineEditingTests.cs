using System.Numerics;
using static SplinePoint;

public sealed class SplineEditingTests : IDisposable
{
    private readonly World world = new(randomSeed: 1);
    private readonly World.Scope scope;

    public SplineEditingTests() => scope = world.Enter();

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void AnInsertedPointLeavesThePathAsItWas(bool isLooping, bool isStraight)
    {
        var path = world.AddSpline(
            isLooping,
            [.. Wave().Select(point => new SplinePoint(point.m_Position, isStraight ? MType.Linear : MType.Smooth))]
        );
        var before = Enumerable.Range(0, 21).Select(part => path.GetPosition(part / 20f)).ToArray();

        path.CalcInsertPosition(1, out var place, out var tangent);
        Insert(path, 2, place, tangent);

        path.SplineSegments().Count.ShouldBe(isLooping ? 5 : 4);
        for (var part = 0; part <= 20; part++)
            path.GetPosition(part / 20f).ShouldBeNear(before[part], 0.1f);
    }

    [Theory]
    [InlineData(-1, -5, 0)]
    [InlineData(1, 15, 0)]
    public void AnOpenPathGrowsAtBothEnds(int behind, float x, float y)
    {
        var path = world.AddSpline(false, new(new(0, 0, 0), MType.Linear), new(new(10, 0, 0), MType.Linear));
        path.CalcInsertPosition(behind, out var place, out _);
        place.ShouldBeNear(new(x, y, 0), 0.001f);
        Insert(path, behind + 1, place, Vector3.Zero);
        path.SplinePoints().Length.ShouldBe(3);
        path.GetSplineLength().ShouldBe(15, 0.1);
    }

    [Fact]
    public void DeletingAPointKeepsCurvesSmoothAndStraightSegmentsStraight()
    {
        var path = world.AddSpline(false, [.. Wave(), new(new(40, 0, 0), MType.Linear), new(new(50, 0, 0), MType.Linear)]);
        path.DeleteSplinePoint(1);
        path.HandleDeletedPoint(0);
        path.Refresh(true);
        path.SplineSegments().Select(static segment => segment.isStraight).ShouldBe([false, false, false, true]);
        path.SplineSegments()[0].m1.ShouldBe(path.SplineSegments()[1].m0);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void ASegmentIsStraightenedAndBentAgainFromEitherSide(int side)
    {
        var path = world.AddSpline(false, Wave());
        Change(MType.Smooth, MType.Linear);
        path.SplineSegments().Select(static segment => segment.isStraight).ShouldBe([false, true, false]);
        // The neighbours keep the tangents that they had.
        path.SplineSegments()[0].m1.ShouldBe(new(10, 0, 0));
        path.SplineSegments()[2].m0.ShouldBe(new(10, 0, 0));

        Change(MType.Linear, MType.Smooth);
        path.SplineSegments()[1].ShouldBe(new(new(10, 10, 0), new(20, 0, 0), new(10, 0, 0), new(10, 0, 0), false));

        // A broken point has independent tangents.
        Change(MType.Smooth, MType.Broken);
        var joint = side == 0 ? 1 : 2;
        if (side == 0)
            path.SplinePoints()[1].m_M0 = Vector3.UnitY;
        else
            path.SplinePoints()[1].m_M1 = Vector3.UnitY;
        path.Refresh(true);
        path.SplineSegments()[joint - 1].m1.ShouldNotBe(path.SplineSegments()[joint].m0);

        void Change(MType from, MType to)
        {
            path.HandleControlPointTypeChange(1, side, from, to);
            path.Refresh(true);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReversedPathKeepsItsShape(bool isLooping)
    {
        var path = world.AddSpline(isLooping, Wave());
        path.HandleControlPointTypeChange(2, 0, MType.Smooth, MType.Broken);
        path.SplinePoints()[2].m_M0 = new(0, 20, 0);
        path.Refresh(true);
        var before = path.SplineSegments().ToArray();
        var data = path.SplinePoints().Select(static point => point.m_PointData).ToArray();

        path.ReverseSplineDirection();
        path.Refresh(true);
        path.SplineSegments()
            .Reverse()
            .ShouldBe(before.Select(static it => new SplineSegment(it.p1, it.p0, -it.m1, -it.m0, it.isStraight)));
        path.ReverseSplineDirection();
        path.Refresh(true);
        path.SplineSegments().ShouldBe(before);
        path.SplinePoints().Select(static point => point.m_PointData).ShouldBe(data);
    }

    [Fact]
    public void ClosingJoinsTheEndsAsTheyAre()
    {
        var straight = world.AddSpline(false, new(new(0, 0, 0), MType.Linear), new(new(10, 0, 0), MType.Linear), new(new(5, 10, 0)));
        Close(straight, true);
        straight.SplineSegments().ShouldAllBe(static segment => segment.isStraight);

        var bent = world.AddSpline(false, Wave());
        Close(bent, true);
        bent.SplineSegments()[^1].m1.ShouldBe(bent.SplineSegments()[0].m0);
        bent.SplineSegments()[^1].m0.ShouldBe(bent.SplineSegments()[^2].m1);
        Close(bent, false);
        bent.SplineSegments().Count.ShouldBe(3);

        static void Close(SplineBase path, bool isLooping)
        {
            path.m_IsLooping = isLooping;
            path.ValidateLoopFlag();
            path.Refresh(true);
        }
    }

    [Fact]
    public void OriginAndPointsAreCentred()
    {
        var path = world.AddSpline(false, Wave());
        path.CentreOrigin();
        path.Placement.Position.ShouldBe(new(15, 7, 0));
        path.Refresh(true);
        path.GetPosition(0).ShouldBe(Vector3.Zero);
        path.CentreSplinePoints();
        path.Refresh(true);
        path.GetSplineCentre().ShouldBe(Vector3.Zero);
    }

    [Fact]
    public void PointsFallOntoTheFloor()
    {
        world.Add(new SceneObject { Layer = Layers.TerrainBit, Components = [new BoxCollider { Size = new(10, 2, 10) }] });
        var path = world.AddSpline(false, new(new(0, 50, 0)), new(new(100, 50, 0)));
        path.SnapPointsToFloor();
        path.SplinePoints()[0].m_Position.Y.ShouldBe(1, 0.01);
        path.SplinePoints()[1].m_Position.Y.ShouldBe(50 - 99); // there is none
    }

    [Fact]
    public void ARayPicksTheSegmentBehindIt()
    {
        var path = world.AddSpline(false, Wave());
        path.GetClosestWaypointIndexFromRay(new(new(15, 5, -50), Vector3.UnitZ), 2, out var place, out var tangent, out var part)
            .ShouldBe(1);
        place.ShouldBeNear(new(15, 5, 0), 0.2f);
        tangent.Y.ShouldBeLessThan(0);
        part.ShouldBe(0.5f, 0.02);
        path.GetClosestWaypointIndexFromRay(new(new(15, 50, -50), Vector3.UnitZ), 2, out _, out _, out _).ShouldBe(-1);
    }

    private static void Insert(SplineBase path, int index, Vector3 place, Vector3 tangent)
    {
        var points = path.m_SplinePointArray.m_Points;
        path.m_SplinePointArray.m_Points = [.. points[..index], new(place), .. points[index..]];
        path.SetNewPointInfo(index, tangent, 0.5f);
        path.Refresh(true);
    }

    private static SplinePoint[] Wave() => [new(new(0, 0, 0)), new(new(10, 10, 0)), new(new(20, 0, 0)), new(new(30, 10, 0))];
}
