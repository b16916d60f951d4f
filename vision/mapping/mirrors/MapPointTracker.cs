namespace Tarvel;

public enum MapPointSyncLevel
{
    None = 0,

    /// <summary>Follows the points that the tracker uses. Others are stored only when they change, and get no object.</summary>
    TrackedPointsOnly = 1,

    /// <summary>Mirrors every point, but shows only those that the tracker uses.</summary>
    AllButDisableUntracked = 2,
    All = 3,
}

/// <summary>Mirrors the map's points, and can show each as a square. Those that the tracker uses have blue in their colour.</summary>
public sealed partial class MapPointTracker : MapMirror
{
    private MapPointSyncLevel oldMapPointSyncLevel;
    private Dictionary<MapPointId, MapPoint>? mapPoints;
    private HashSet<MapPointId>? mapPointsToCreate;
    private List<MapPointId>? mapPointsNowCreated;
    private MapPointId[]? trackedMapPointIds;
    private MapPointId[]? auxTrackedMapPointIds;
    private int numTrackedMapPointIds;
    private MapPointChange[]? tempMapPoints;
    private MapPointId[]? tempMapPointIds;
    private KeyFrameId[]? tempKeyFrameIds;
    private int orbNumLevels;
    private float orbScaleFactor;

    public required VexilVBehaviour vexilVBehaviour { get; set; }

    public MapPointSyncLevel mapPointSyncLevel { get; set; }

    public int mapPointSyncBlockSize { get; set; } = 20;

    /// <summary>The least size of the buffer for a point's key frame ids.</summary>
    public int keyFrameSyncBlockSize { get; set; } = 5;

    protected override bool IsWanted => mapPointSyncLevel != MapPointSyncLevel.None;

    private bool IsTrackedOnly => mapPointSyncLevel == MapPointSyncLevel.TrackedPointsOnly;

    public int GetMapPointCount() => mapPoints?.Count ?? 0;

    /// <summary>As of the mirror's last frame.</summary>
    public int GetApproxTrackedMapPointCount() => numTrackedMapPointIds;

    public bool MapPointIsTracked(MapPointId id) =>
        numTrackedMapPointIds > 0 && Array.BinarySearch(trackedMapPointIds!, 0, numTrackedMapPointIds, id) >= 0;

    protected override void Synchronise(Mapping3d mapping)
    {
        var map = mapping.getMap();
        if (oldMapPointSyncLevel == MapPointSyncLevel.None)
            Begin(map);
        if (mapPointSyncLevel != oldMapPointSyncLevel)
            ChangeLevel(map);
        tempMapPointIds = AtLeast(tempMapPointIds, mapPointSyncBlockSize);
        tempKeyFrameIds = AtLeast(tempKeyFrameIds, keyFrameSyncBlockSize);
        tempMapPoints = Exactly(tempMapPoints, mapPointSyncBlockSize);

        StartBudget();
        ReadTrackedIds(mapping);
        orbNumLevels = vexilVBehaviour.VexilV!.GetConfigurationInt(ModuleType.MAPPING3D, "orbNumLevels");
        orbScaleFactor = vexilVBehaviour.VexilV.GetConfigurationFloat(ModuleType.MAPPING3D, "orbScaleFactor");
        if (HasTimeLeft)
            CreatePendingPoints(map);
        while (HasTimeLeft && map.GetChangedMapPointIds(tempMapPointIds, mapPointSyncBlockSize) is > 0 and var count)
            ReadBlock(map, count);

        NameRoots();
        oldMapPointSyncLevel = mapPointSyncLevel;
    }

    protected override void TidyUp()
    {
        if (oldMapPointSyncLevel == MapPointSyncLevel.None)
            return;
        mapping3dBehaviour.Mapping3d?.getMap().Unsubscribe(MapChangeSubscription.MAP_POINT);
        mapPoints = null;
        trackedMapPointIds = null;
        auxTrackedMapPointIds = null;
        numTrackedMapPointIds = 0;
        mapPointsToCreate = null;
        mapPointsNowCreated = null;
        tempMapPoints = null;
        tempMapPointIds = null;
        tempKeyFrameIds = null;
        DestroyRoots();
        oldMapPointSyncLevel = MapPointSyncLevel.None;
    }

    private void Begin(Map map)
    {
        map.Subscribe(MapChangeSubscription.MAP_POINT);
        mapPoints = [];
        mapPointsToCreate = [];
        mapPointsNowCreated = [];
        if (visualiseMapPoints)
            CreateRoots();
    }

    private void ChangeLevel(Map map)
    {
        if (IsTrackedOnly)
        {
            // It may have grown to the size of the whole map.
            tempMapPointIds = null;
        }
        else if (oldMapPointSyncLevel <= MapPointSyncLevel.TrackedPointsOnly)
        {
            map.GetAllMapPointIds(ref tempMapPointIds, out var count);
            mapPointsToCreate!.UnionWith((tempMapPointIds ?? []).Take(count));
            mapPointsToCreate.ExceptWith(mapPoints!.Keys);
        }

        foreach (var id in mapPoints!.Keys.Where(id => !MapPointIsTracked(id)).ToList())
        {
            if (IsTrackedOnly)
                mapPoints.Remove(id);
            if (FindObject(id) is { } marker)
                ShowAsUntracked(marker);
        }
    }

    // Both lists ascend, so one pass over them finds the ids that are in only one.
    private void ReadTrackedIds(Mapping3d mapping)
    {
        var before = trackedMapPointIds.AsSpan(0, numTrackedMapPointIds);
        (trackedMapPointIds, auxTrackedMapPointIds) = (auxTrackedMapPointIds, trackedMapPointIds);
        mapping.GetTrackedMapPointIds(ref trackedMapPointIds, out numTrackedMapPointIds);
        var now = trackedMapPointIds.AsSpan(0, numTrackedMapPointIds);
        while (!before.IsEmpty || !now.IsEmpty)
        {
            var wasTracked = !before.IsEmpty && (now.IsEmpty || before[0] <= now[0]);
            var isTracked = !now.IsEmpty && (before.IsEmpty || now[0] <= before[0]);
            if (!wasTracked)
                OnNewlyTracked(now[0]);
            if (!isTracked)
                OnNoLongerTracked(before[0]);
            before = wasTracked ? before[1..] : before;
            now = isTracked ? now[1..] : now;
        }
    }

    private void OnNewlyTracked(MapPointId id)
    {
        if (!mapPoints!.ContainsKey(id))
            mapPointsToCreate!.Add(id);
        else if (FindObject(id) is { } marker)
            MarkAsTracked(marker);
    }

    private void OnNoLongerTracked(MapPointId id)
    {
        if (FindObject(id) is { } marker)
            UnmarkAsTracked(marker);
        if (!IsTrackedOnly)
            return;
        mapPoints!.Remove(id);
        mapPointsToCreate!.Remove(id);
    }

    private void CreatePendingPoints(Map map)
    {
        var count = 0;
        foreach (var id in mapPointsToCreate!)
        {
            tempMapPointIds![count++] = id;
            mapPointsNowCreated!.Add(id);
            if (count < mapPointSyncBlockSize)
                continue;
            ReadBlock(map, count);
            count = 0;
            if (!HasTimeLeft)
                break;
        }
        if (count > 0)
            ReadBlock(map, count);
        mapPointsToCreate.ExceptWith(mapPointsNowCreated!);
        mapPointsNowCreated!.Clear();
    }

    private void ReadBlock(Map map, int count)
    {
        map.GetMapPoints(tempMapPointIds!, 0, tempMapPoints!, 0, count, ref tempKeyFrameIds);
        foreach (var change in tempMapPoints.AsSpan(0, count))
            UpdateMapPoint(change, map);
    }

    private void UpdateMapPoint(MapPointChange change, Map map)
    {
        var (point, isDeleted) = change;
        if (!isDeleted)
        {
            mapPoints![point.id] = point;
            UpdateObject(point, map);
            return;
        }
        mapPoints!.Remove(point.id);
        if (FindObject(point.id) is { } marker)
            ReleaseObject(marker);
    }
}
