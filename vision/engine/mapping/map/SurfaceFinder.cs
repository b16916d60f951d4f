using OpenCvSharp;

namespace Tarvel.Vision;

/// <param name="Camera">Where a camera that sees the point stands. A surface's normal points to that side.</param>
internal readonly record struct SurfacePoint(MapPointId Id, Vector3 Position, Vector3 Camera);

/// <summary>
/// One search for planes among an island's points. Known surfaces take their points first, so they keep their ids. New ones
/// are found among the rest by sampling planes through three nearby points.
/// </summary>
/// <param name="maxHeight">How far a point may lie off its plane.</param>
/// <param name="maxGap">Points in one plane that lie further apart belong to different surfaces.</param>
internal sealed class SurfaceFinder(IslandId island, List<SurfacePoint> unassigned, float maxHeight, float maxGap)
{
    private const int MinPoints = 30;
    private const int Samples = 60;
    private const int Refinements = 3;

    /// <summary>A narrower group is a line, through which any plane fits.</summary>
    private const float MinWidthInHeights = 4;

    private readonly Random random = new(Seed: unassigned.Count);

    public List<StoredSurface> Run(IEnumerable<StoredSurface> known)
    {
        var found = known.Select(surface => Grow(surface.Id, surface.Plane)).OfType<StoredSurface>().ToList();
        while (unassigned.Count >= MinPoints && SamplePlane() is { } plane && Grow(SurfaceId.None, plane) is { } added)
            found.Add(added);
        return found;
    }

    private PlaneFrame? SamplePlane()
    {
        PlaneFrame? best = null;
        var bestCount = MinPoints - 1;
        for (var sample = 0; sample < Samples; sample++)
        {
            var first = unassigned[random.Next(unassigned.Count)].Position;
            var nearby = unassigned.FindAll(point => Vector3.Distance(point.Position, first) < 2 * maxGap);
            if (nearby.Count < 3)
                continue;
            var normal = Vector3.Cross(Pick() - first, Pick() - first).Normalised();
            if (normal == Vector3.Zero)
                continue;
            var plane = PlaneFrame.Through(first, normal);
            var count = FindMembers(plane).Count;
            if (count <= bestCount)
                continue;
            bestCount = count;
            best = plane;

            Vector3 Pick() => nearby[random.Next(nearby.Count)].Position;
        }
        return best;
    }

    private StoredSurface? Grow(SurfaceId id, PlaneFrame plane)
    {
        List<SurfacePoint> members = [];
        for (var i = 0; i < Refinements; i++)
        {
            members = FindMembers(plane);
            if (members.Count < MinPoints || Fit(plane, members) is not { } fitted)
                return null;
            plane = fitted;
        }

        var ids = members.Select(static point => point.Id).ToHashSet();
        unassigned.RemoveAll(point => ids.Contains(point.Id));
        var flat = members.Select(point => plane.ToPlane(point.Position)).Select(static point => new Point2f(point.X, point.Z));
        var hull = Cv2.ConvexHull(flat).Select(static corner => new Vector2(corner.X, corner.Y));
        return new StoredSurface(id, island, plane, [.. ids.Order()], [.. hull]);
    }

    /// <summary>The largest connected group among the points in a plane. Points in neighbouring cells of a grid are connected.</summary>
    private List<SurfacePoint> FindMembers(PlaneFrame plane)
    {
        var normal = plane.Normal;
        var cells = unassigned
            .Where(point => Math.Abs(Vector3.Dot(point.Position - plane.Origin, normal)) < maxHeight)
            .GroupBy(point => CellOf(plane.ToPlane(point.Position) / maxGap))
            .ToDictionary(static cell => cell.Key);

        List<SurfacePoint> largest = [];
        foreach (var start in cells.Keys.ToList())
        {
            var group = new List<SurfacePoint>();
            var pending = new Stack<(int X, int Z)>([start]);
            while (pending.TryPop(out var cell))
            {
                if (!cells.Remove(cell, out var points))
                    continue;
                group.AddRange(points);
                for (var i = 0; i < 9; i++)
                    pending.Push((cell.X + i % 3 - 1, cell.Z + i / 3 - 1));
            }
            if (group.Count > largest.Count)
                largest = group;
        }
        return largest;

        static (int X, int Z) CellOf(Vector3 point) => ((int)MathF.Floor(point.X), (int)MathF.Floor(point.Z));
    }

    /// <summary>The least-squares plane, found as a slope against a plane that is nearly right. Null for a line of points.</summary>
    private PlaneFrame? Fit(PlaneFrame rough, List<SurfacePoint> members)
    {
        var centre = members.Aggregate(Vector3.Zero, static (sum, point) => sum + point.Position) / members.Count;
        var centred = rough with { Origin = centre };
        var byX = Vector3.Zero;
        var byZ = Vector3.Zero;
        foreach (var member in members)
        {
            var local = centred.ToPlane(member.Position);
            byX += local * (local.X / members.Count);
            byZ += local * (local.Z / members.Count);
        }

        var leastVariance = (byX.X + byZ.Z - float.Hypot(byX.X - byZ.Z, 2 * byX.Z)) / 2;
        if (!(MathF.Sqrt(leastVariance) > MinWidthInHeights * maxHeight))
            return null;
        var determinant = byX.X * byZ.Z - byX.Z * byX.Z;
        var slopeX = (byX.Y * byZ.Z - byZ.Y * byX.Z) / determinant;
        var slopeZ = (byZ.Y * byX.X - byX.Y * byX.Z) / determinant;
        var normal = Vector3.Transform(new Vector3(slopeX, -1, slopeZ), rough.ToWorld).Normalised();
        return PlaneFrame.Through(centre, Vector3.Dot(members[0].Camera - centre, normal) > 0 ? normal : -normal);
    }
}
