using Tarvel.Vision;

namespace Tarvel;

/// <summary>
/// Reads the engine's map, in the scene's axes. Each call takes the map's lock once, so what it returns is consistent. Arrays
/// passed by reference may be null; they are replaced when they are too short, and reused otherwise. Main thread only.
/// </summary>
public sealed class Map
{
    private readonly IMap engine = VisionLibrary.Current.Map;

    /// <summary>For each key frame, its neighbours in the spanning tree and those that share at least so many points with it.</summary>
    public static KeyFrameId[][] GetEssentialEdges(int minCovisibilityForExtraEdges, KeyFrameId[] keyFrameIds)
    {
        var engine = VisionLibrary.Current.Map;
        using var readLock = new ReadLock(engine);
        return Array.ConvertAll(keyFrameIds, ReadLinks);

        KeyFrameId[] ReadLinks(KeyFrameId id)
        {
            var linked = new KeyFrameId[engine.getEssentialEdgesIfArraysBigEnough(minCovisibilityForExtraEdges, id, [], [])];
            engine.getEssentialEdgesIfArraysBigEnough(minCovisibilityForExtraEdges, id, linked, []);
            return linked;
        }
    }

    public static KeyFrameFeature[] GetKeyFrameFeatures(
        KeyFrameId keyFrameId,
        out int pixelWidth,
        out int pixelHeight,
        out CameraIntrinsics cameraIntrinsics
    )
    {
        var engine = VisionLibrary.Current.Map;
        using var readLock = new ReadLock(engine);
        var features = new KeyFrameFeature[engine.getKeyFrameFeaturesIfArraysBigEnough(keyFrameId, out _, out _, out _, [])];
        engine.getKeyFrameFeaturesIfArraysBigEnough(keyFrameId, out pixelWidth, out pixelHeight, out cameraIntrinsics, features);
        return features;
    }

    public bool IsInitialised() => engine.isMapInitialised();

    public MapStatus GetMapStatus()
    {
        var isInitialised = IsInitialised();
        using var readLock = new ReadLock(engine);
        return new MapStatus(
            engine.getKeyFrameCount(),
            engine.getMapPointCount(),
            engine.getSurfaceCount(),
            isInitialised,
            engine.getSize(),
            engine.getMedianDensity()
        );
    }

    /// <summary>Subscribe first, then read all ids once, then in each frame the changed ones.</summary>
    public void Subscribe(MapChangeSubscription subscriptionType)
    {
        using var readLock = new ReadLock(engine);
        engine.subscribe(subscriptionType);
    }

    public void Unsubscribe(MapChangeSubscription subscriptionType)
    {
        using var readLock = new ReadLock(engine);
        engine.unsubscribe(subscriptionType);
    }

    public void GetAllKeyFrameIds(ref KeyFrameId[]? ids, out int count)
    {
        using var readLock = new ReadLock(engine);
        count = engine.getKeyFrameCount();
        engine.getKeyFrameIds(Reserve(ref ids, count));
    }

    public void GetAllMapPointIds(ref MapPointId[]? ids, out int count)
    {
        using var readLock = new ReadLock(engine);
        count = engine.getMapPointCount();
        engine.getMapPointIds(Reserve(ref ids, count));
    }

    public void GetAllSurfaceIds(ref SurfaceId[]? ids, out int count)
    {
        using var readLock = new ReadLock(engine);
        count = engine.getSurfaceCount();
        engine.getSurfaceIds(Reserve(ref ids, count));
    }

    public void GetMapChangeCounts(out int numKeyFrameChanges, out int numMapPointChanges)
    {
        using var readLock = new ReadLock(engine);
        numKeyFrameChanges = engine.getChangedKeyFrameCount();
        numMapPointChanges = engine.getChangedMapPointCount();
    }

    /// <summary>Returns how many ids it wrote. Each change is handed out once.</summary>
    /// <param name="maximum">Negative for as many as the array holds.</param>
    public int GetChangedKeyFrameIds(KeyFrameId[] ids, int maximum)
    {
        var wanted = Limit(ids, maximum);
        using var readLock = new ReadLock(engine);
        return engine.getChangedKeyFrameIds(wanted);
    }

    /// <inheritdoc cref="GetChangedKeyFrameIds"/>
    public int GetChangedMapPointIds(MapPointId[] ids, int maximum)
    {
        var wanted = Limit(ids, maximum);
        using var readLock = new ReadLock(engine);
        return engine.getChangedMapPointIds(wanted);
    }

    /// <inheritdoc cref="GetChangedKeyFrameIds"/>
    public int GetChangedSurfaceIds(SurfaceId[] ids, int maximum)
    {
        var wanted = Limit(ids, maximum);
        using var readLock = new ReadLock(engine);
        return engine.getChangedSurfaceIds(wanted);
    }

    /// <summary>Reads key frames by id. As with points and surfaces, an id that the map no longer holds is reported as deleted.</summary>
    public void GetKeyFrames(
        KeyFrameId[] keyFrameIds,
        int keyFrameIdsOffset,
        KeyFrameChange[] keyFrames,
        int keyFramesOffset,
        int length,
        ref MapPointId[]? tempMapPointIds
    )
    {
        using var readLock = new ReadLock(engine);
        var buffer = Reserve(ref tempMapPointIds, engine.getMapPointCount());
        for (var i = 0; i < length; i++)
            keyFrames[keyFramesOffset + i] = ReadKeyFrame(keyFrameIds[keyFrameIdsOffset + i], buffer);
    }

    public void GetMapPoints(
        MapPointId[] mapPointIds,
        int mapPointIdsOffset,
        MapPointChange[] mapPoints,
        int mapPointsOffset,
        int length,
        ref KeyFrameId[]? tempKeyFrameIds
    )
    {
        using var readLock = new ReadLock(engine);
        var buffer = Reserve(ref tempKeyFrameIds, engine.getKeyFrameCount());
        for (var i = 0; i < length; i++)
            mapPoints[mapPointsOffset + i] = ReadMapPoint(mapPointIds[mapPointIdsOffset + i], buffer);
    }

    public void GetSurfaces(SurfaceId[] surfaceIds, int surfaceIdsOffset, SurfaceChange[] surfaces, int surfacesOffset, int length)
    {
        using var readLock = new ReadLock(engine);
        for (var i = 0; i < length; i++)
            surfaces[surfacesOffset + i] = ReadSurface(surfaceIds[surfaceIdsOffset + i]);
    }

    /// <summary>The square of pixels around a point, bottom row first.</summary>
    /// <param name="upOut">From its lower edge to its upper one, in map units.</param>
    public bool GetMapPointReconstruction(MapPointId mapPointId, ref Color32[]? patchOut, out int edgeLengthOut, out Vector3 upOut)
    {
        edgeLengthOut = engine.getMapPointReconstructionEdgeLength();
        if (patchOut?.Length != edgeLengthOut * edgeLengthOut)
            patchOut = new Color32[edgeLengthOut * edgeLengthOut];
        using var readLock = new ReadLock(engine);
        var exists = engine.getMapPointReconstruction(mapPointId, patchOut, out var up);
        upOut = up.GetVector3();
        return exists;
    }

    public byte[] Save()
    {
        var data = new byte[engine.beginSave()];
        engine.finishSave(data);
        return data;
    }

    /// <inheritdoc cref="IMap.load"/>
    public void Load(byte[] dataIn) => engine.load(dataIn);

    /// <summary>
    /// Returns the first <paramref name="count"/> elements of an array. One that is too short is replaced, with 50 % to
    /// spare.
    /// </summary>
    internal static Span<T> Reserve<T>(ref T[]? array, int count)
    {
        if ((array?.Length ?? 0) < count)
            array = new T[count * 3 / 2];
        return array.AsSpan(0, count);
    }

    private static Span<T> Limit<T>(T[] ids, int maximum) =>
        maximum <= ids.Length
            ? ids.AsSpan(0, maximum < 0 ? ids.Length : maximum)
            : throw new IndexOutOfRangeException($"An array of {ids.Length} cannot take {maximum} ids");

    private KeyFrameChange ReadKeyFrame(KeyFrameId id, Span<MapPointId> buffer)
    {
        if (!engine.getKeyFrame(id, out var position, out var rotation, out var count, buffer, out var island))
            return new KeyFrameChange(new KeyFrame { id = id }, deleted: true);
        var orientation = rotation.GetQuaternionIgnoringVexilCamOrientation();
        return new KeyFrameChange(new KeyFrame(id, position.GetVector3(), orientation, buffer[..count].ToArray(), island), deleted: false);
    }

    private MapPointChange ReadMapPoint(MapPointId id, Span<KeyFrameId> buffer)
    {
        if (!engine.getMapPoint(id, out var position, out var direction, out var distance, out var parallax, out var count, buffer))
            return new MapPointChange(new MapPoint { id = id }, deleted: true);
        var point = new MapPoint(id, position.GetVector3(), direction.GetVector3(), distance, parallax, buffer[..count].ToArray());
        return new MapPointChange(point, deleted: false);
    }

    private SurfaceChange ReadSurface(SurfaceId id)
    {
        if (!engine.getSurface(id, out var origin, out var normal, out var worldToPlane, out var pointCount, out var hullSize))
            return new SurfaceChange(new Surface { id = id }, deleted: true);
        var pointIds = new MapPointId[pointCount];
        engine.getSurfaceMapPoints(id, pointIds);
        var hull = new Vector2[hullSize];
        engine.getSurfaceConvexHullPoints(id, hull);
        var rotation = worldToPlane.GetQuaternionIgnoringVexilCamOrientation();
        return new SurfaceChange(new Surface(id, origin.GetVector3(), normal.GetVector3(), rotation, pointIds, hull), deleted: false);
    }

    private readonly ref struct ReadLock
    {
        private readonly IMap engine;

        public ReadLock(IMap engine)
        {
            this.engine = engine;
            engine.readLockQuick();
        }

        public void Dispose() => engine.readUnlock();
    }
}
