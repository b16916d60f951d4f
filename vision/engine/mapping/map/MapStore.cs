namespace Tarvel.Vision;

/// <summary>The map. Three threads use it, so all members but <see cref="IsInitialised"/> need <see cref="Gate"/>.</summary>
internal sealed class MapStore
{
    private const int DensitySamples = 100;

    private volatile bool isInitialised;
    private KeyFrameId lastKeyFrameId;
    private MapPointId lastPointId;
    private SurfaceId lastSurfaceId;
    private IslandId lastIslandId;

    public Lock Gate { get; } = new();

    public bool IsInitialised => isInitialised;

    public SortedList<KeyFrameId, StoredKeyFrame> KeyFrames { get; private set; } = [];

    public SortedList<MapPointId, StoredPoint> Points { get; private set; } = [];

    public SortedList<SurfaceId, StoredSurface> Surfaces { get; private set; } = [];

    public ChangeList<KeyFrameId> ChangedKeyFrames { get; } = new();

    public ChangeList<MapPointId> ChangedPoints { get; } = new();

    public ChangeList<SurfaceId> ChangedSurfaces { get; } = new();

    /// <summary>The diagonal of the box around all points, as of the last <see cref="Measure"/>.</summary>
    public float Size { get; private set; }

    /// <summary>The median distance from a point to its nearest neighbour, as of the last <see cref="Measure"/>.</summary>
    public float MedianDensity { get; private set; }

    public IslandId CreateIsland() => ++lastIslandId;

    public StoredKeyFrame AddKeyFrame(IslandId island, WorkingFrame frame, CameraPose pose)
    {
        var keyFrame = new StoredKeyFrame(++lastKeyFrameId, island, frame.Image.Size)
        {
            FrameId = frame.Id,
            View = new View(pose, frame.Camera),
        };
        KeyFrames.Add(keyFrame.Id, keyFrame);
        ChangedKeyFrames.Add(keyFrame.Id);
        isInitialised = true;
        return keyFrame;
    }

    public StoredPoint AddPoint(Vector3 position, StoredKeyFrame origin, Vector2 pixel, Patch patch)
    {
        var point = new StoredPoint(++lastPointId, origin, patch) { Position = position };
        Points.Add(point.Id, point);
        Observe(origin, point, pixel);
        return point;
    }

    public void Observe(StoredKeyFrame keyFrame, StoredPoint point, Vector2 pixel)
    {
        keyFrame.Observations.Add(point, pixel);
        point.Observers.Add(keyFrame);
        ChangedKeyFrames.Add(keyFrame.Id);
        ChangedPoints.Add(point.Id);
    }

    public void RemoveObservation(StoredKeyFrame keyFrame, StoredPoint point)
    {
        keyFrame.Observations.Remove(point);
        point.Observers.Remove(keyFrame);
        ChangedKeyFrames.Add(keyFrame.Id);
        ChangedPoints.Add(point.Id);
    }

    public void RemovePoint(StoredPoint point)
    {
        while (point.Observers.Count > 0)
            RemoveObservation(point.Observers[^1], point);
        Points.Remove(point.Id);
    }

    /// <summary>Replaces an island's surfaces. Those without an id get one.</summary>
    public void SetSurfaces(IslandId island, IEnumerable<StoredSurface> surfaces)
    {
        foreach (var old in Surfaces.Values.Where(surface => surface.Island == island).ToList())
        {
            Surfaces.Remove(old.Id);
            SetNormals(old, null);
        }
        foreach (var surface in surfaces)
        {
            var stored = surface.Id == SurfaceId.None ? surface with { Id = ++lastSurfaceId } : surface;
            Surfaces.Add(stored.Id, stored);
            SetNormals(stored, stored.Plane.Normal);
        }
    }

    /// <summary>Takes over another map's entries. The subscriptions stay, and report all old and new ids.</summary>
    public void ReplaceWith(MapStore other)
    {
        MarkAllChanged();
        KeyFrames = other.KeyFrames;
        Points = other.Points;
        Surfaces = other.Surfaces;
        MarkAllChanged();

        lastKeyFrameId = KeyFrames.Keys.LastOrDefault();
        lastPointId = Points.Keys.LastOrDefault();
        lastSurfaceId = Surfaces.Keys.LastOrDefault();
        lastIslandId = KeyFrames.Values.Select(static keyFrame => keyFrame.Island).DefaultIfEmpty().Max();
        isInitialised = KeyFrames.Count > 0;
        Measure();
    }

    public void Measure()
    {
        var positions = Points.Values.Select(static point => point.Position).ToArray();
        Size = 0;
        MedianDensity = 0;
        if (positions.Length < 2)
            return;
        Size = Vector3.Distance(positions.Aggregate(Vector3.Min), positions.Aggregate(Vector3.Max));

        var distances = new List<float>();
        for (var i = 0; i < positions.Length; i += positions.Length / DensitySamples + 1)
        {
            var least = float.MaxValue;
            for (var j = 0; j < positions.Length; j++)
                if (j != i)
                    least = Math.Min(least, Vector3.DistanceSquared(positions[i], positions[j]));
            distances.Add(MathF.Sqrt(least));
        }
        MedianDensity = distances.Median();
    }

    private void SetNormals(StoredSurface surface, Vector3? normal)
    {
        ChangedSurfaces.Add(surface.Id);
        foreach (var id in surface.PointIds)
            Points.GetValueOrDefault(id)?.SurfaceNormal = normal;
    }

    private void MarkAllChanged()
    {
        ChangedKeyFrames.AddRange(KeyFrames.Keys);
        ChangedPoints.AddRange(Points.Keys);
        ChangedSurfaces.AddRange(Surfaces.Keys);
    }
}
