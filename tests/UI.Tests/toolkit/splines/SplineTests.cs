/*
 * Checks the geometry of UISpline and GameSpline: distances, clamping, tangents, drawing points,
 * nearest points and when a path counts as initialised. The constructor enters a seeded World that
 * the test shares with its paths, and Dispose leaves the scope before it disposes of the world.
 * AddSpline adds a path and steps the world once, so a test that changes a path's settings
 * afterwards has to initialise or refresh it itself.
 */
using System.Numerics;
using static SplinePoint;

public sealed class SplineTests : IDisposable
{
    private readonly World world = new(randomSeed: 1);
    private readonly World.Scope scope;

    public SplineTests() => scope = world.Enter();

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EqualPercentagesCoverEqualDistances(bool isLooping)
    {
        var path = world.AddSpline(
            isLooping,
            new(new(0, 0, 0)),
            new(new(10, 40, 0)),
            new(new(100, 0, 20)),
            new(new(90, -30, 5), MType.Linear),
            new(new(0, -30, 0))
        );
        // The walk goes round in 20 equal parts. After each part the position found by tiny steps
        // must match the one looked up by distance, and walking back the same distance must return
        // to the first point, which is the origin.
        var length = path.GetSplineLength();
        var (t, walked) = (0f, 0f);
        for (var part = 1; part <= 20; part++)
        {
            // Walking in tiny steps is independent of the lookup table under test.
            t = path._MoveAlongSpline(t, length / 20, 0.0001f);
            walked = walked + length / 20;
            // The last part ends at the end of the path, where a closed path may answer 0 or 1.
            // Those differ as numbers but are the same place, so the check after the loop compares
            // positions.
            if (part == 20)
                break;
            path.GetTPosForDistance(walked).ShouldBe(t, 0.0005);
            path.GetPercentFromTPos(t).ShouldBe(part / 20f, 0.0005);
            path.Interpolate(path._MoveAlongSpline(t, -walked, 0.0001f)).ShouldBeNear(Vector3.Zero, 0.05f);
        }
        path.Interpolate(t).ShouldBeNear(path.Interpolate(1), 0.05f);
    }

    /// <summary>
    /// The square has sides of 10, so it is 40 long when closed and 30 when open. For 1.25 the
    /// closed path is walked 50 and ends at 0.25, while the open one is walked 37.5 and stops at 1.
    /// </summary>
    [Theory]
    [InlineData(1.25f, 0.25f, 1)]
    [InlineData(-0.25f, 0.75f, 0)]
    [InlineData(1, 1, 1)]
    public void AClosedPathGoesRoundAndAnOpenOneStops(float t, float round, float stopped)
    {
        world.AddSpline(true, Square()).ClampTPos(t).ShouldBe(round);
        world.AddSpline(false, Square()).ClampTPos(t).ShouldBe(stopped);
        // ClampTPos leaves exactly 1 as it is, but walking a full round ends at 0, hence the
        // remainder.
        world.AddSpline(true, Square()).MoveAlongSpline(0, t * 40).ShouldBe(round % 1, 0.0001);
        world.AddSpline(false, Square()).MoveAlongSpline(0, t * 30).ShouldBe(stopped, 0.0001);
    }

    [Fact]
    public void AStraightSegmentIsALineThatFacesItsEnd()
    {
        var path = world.AddSpline(
            false,
            new(new(0, 0, 5), MType.Linear),
            new(new(30, 0, 5), MType.Linear),
            new(new(30, 40, 5)),
            new(new(0, 40, 5))
        );
        path.m_Is2D = true;
        // AddSpline has already initialised the path in three dimensions, so the change to m_Is2D
        // needs another InitSpline.
        path.InitSpline();
        path.SplineSegments()[0].isStraight.ShouldBeTrue();
        // Four points of an open path make three segments, each a third of the range, so 0.5 / 3
        // is the middle of the first.
        path.Interpolate(0.5f / 3).ShouldBe(new(15, 0, 5)); // in the plane, only bends lose their depth
        path.Interpolate(2.5f / 3).Z.ShouldBe(0);
        // Just before a corner the tangent must still point along its own segment and not be
        // turned by the next one.
        path._CalcTangent(0.99999f / 3).Normalised().ShouldBeNear(Vector3.UnitX, 0.01f);
        path._CalcTangent(1.99999f / 3).Normalised().ShouldBeNear(Vector3.UnitY, 0.01f);
    }

    [Fact]
    public void DrawingNeedsVerticesOnlyWhereThePathBends()
    {
        var straight = world.AddSpline(false, Square());
        // Straight sides need no points between their corners, which lie at thirds of the open
        // square.
        straight.OptimisedSplinePercentages().Select(static percent => MathF.Round(percent, 3)).ShouldBe([0, 0.333f, 0.667f, 1]);

        var bend = world.AddSpline(false, new(new(0, 0, 0)), new(new(20, 20, 0)), new(new(40, 0, 0)));
        var percents = bend.OptimisedSplinePercentages();
        // The bend needs extra points, but a bounded number of them. One must lie at its peak,
        // halfway along, and the percentages must rise strictly so that no piece has zero length.
        percents.Count.ShouldBeInRange(6, 40);
        percents.ShouldContain(percent => Math.Abs(percent - 0.5f) < 0.002f);
        percents.Zip(percents.Skip(1)).ShouldAllBe(static pair => pair.First < pair.Second);
    }

    [Fact]
    public void CoincidentPointsMakeNoPath()
    {
        // The two points are about 0.017 apart, which is too close to count as separate. A single
        // point makes no path either.
        world.AddSpline(false, new(Vector3.One), new(Vector3.One * 1.01f)).IsInitialised().ShouldBeFalse();
        world.AddSpline(false, new SplinePoint(Vector3.One)).IsInitialised().ShouldBeFalse();
    }

    [Fact]
    public void ABakedPathSurvivesBeingSwitchedOff()
    {
        var baked = world.AddSpline(false, Square());
        var usual = world.AddSpline(false, Square());
        baked.m_isBaked = true;
        foreach (var path in new[] { baked, usual })
        {
            // Switching off drops the computed path unless it is baked. Switching on again does
            // not rebuild it, so the usual path stays uninitialised until Refresh.
            path.IsEnabled = false;
            path.IsEnabled = true;
            world.Step(0);
        }
        (baked.IsInitialised(), usual.IsInitialised()).ShouldBe((true, false));
        usual.Refresh(false);
        usual.IsInitialised().ShouldBeTrue();
    }

    [Fact]
    public void FindsTheNearestPointFromAnyDistance()
    {
        var path = world.AddSpline(true, Square());
        path.GetPosition(path.GetClosestTPosOnSpline(new(1000, 5, 0))).ShouldBeNear(new(10, 5, 0), 0.3f);
        // This point is nearest to the closing side, from the last corner back to the first, close
        // to where the range wraps round.
        path.GetPosition(path.GetClosestTPosOnSpline(new(-0.2f, 0.3f, 0))).ShouldBeNear(new(0, 0.3f, 0), 0.05f);
        path.GetClosestPointOnLinearSpline(new(4, 12, 0)).ShouldBe(new(4, 10, 0));
        // The linear search has a limited reach: from 990 away it returns zero, where
        // GetClosestTPosOnSpline still finds the side.
        path.GetClosestPointOnLinearSpline(new(1000, 5, 0)).ShouldBe(Vector3.Zero);
    }

    [Fact]
    public void WaypointsAreThePointsOfTheirPath()
    {
        var path = new GameSpline
        {
            m_WaypointArray = new(
                new Waypoint { m_Command = Waypoint.WaypointCommand.Wait },
                new Waypoint { m_Position = new(10, 0, 0) },
                new Waypoint { m_Position = new(20, 0, 0) }
            ),
        };
        world.Add(new SceneObject { Components = [path] });
        world.Step(0);
        path.GetPosition(0.5f).ShouldBeNear(new(10, 0, 0), 0.01f);
        // After the deletion index 1 is the former third waypoint, and WaypointPosition adds
        // m_Origin: (20, 0, 0) + (0, 1, 0).
        path.DeleteSplinePoint(1);
        path.WaypointArray().m_Origin = Vector3.UnitY;
        path.WaypointArray().WaypointPosition(1).ShouldBe(new(20, 1, 0));
        path.WaypointArray().Waypoint(0).Wait().ShouldBeTrue();
    }

    /// <summary>
    /// Four straight sides of 10 when closed. An open path lacks the side from the last corner to
    /// the first.
    /// </summary>
    private static SplinePoint[] Square() =>
        [
            .. new Vector3[] { new(0, 0, 0), new(10, 0, 0), new(10, 10, 0), new(0, 10, 0) }.Select(static place => new SplinePoint(
                place,
                MType.Linear
            )),
        ];
}

internal static class VectorAssertions
{
    /// <summary>
    /// The distance itself is excluded: the vectors must be strictly closer than that.
    /// </summary>
    public static void ShouldBeNear(this Vector3 actual, Vector3 expected, float distance) =>
        Vector3.Distance(actual, expected).ShouldBeLessThan(distance, $"{actual} is not near {expected}");
}
