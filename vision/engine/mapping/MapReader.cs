namespace Tarvel.Vision;

/// <summary>Answers the program's questions about the map.</summary>
internal sealed class MapReader(MappingModule module) : IMap
{
    private readonly MapStore map = module.Map;
    private byte[] saved = [];

    public void readLockQuick() => map.Gate.Enter();

    public void readUnlock() => map.Gate.Exit();

    public bool isMapInitialised() => map.IsInitialised;

    public float getSize() => map.Size;

    public float getMedianDensity() => map.MedianDensity;

    public int getKeyFrameCount() => map.KeyFrames.Count;

    public int getMapPointCount() => map.Points.Count;

    public int getSurfaceCount() => map.Surfaces.Count;

    public void getKeyFrameIds(Span<KeyFrameId> ids) => map.KeyFrames.Keys.CopyIfFits(ids);

    public void getMapPointIds(Span<MapPointId> ids) => map.Points.Keys.CopyIfFits(ids);

    public void getSurfaceIds(Span<SurfaceId> ids) => map.Surfaces.Keys.CopyIfFits(ids);

    public void subscribe(MapChangeSubscription kind) => SetSubscribed(kind, isSubscribed: true);

    public void unsubscribe(MapChangeSubscription kind) => SetSubscribed(kind, isSubscribed: false);

    public int getChangedKeyFrameCount() => map.ChangedKeyFrames.Count;

    public int getChangedMapPointCount() => map.ChangedPoints.Count;

    public int getChangedSurfaceCount() => map.ChangedSurfaces.Count;

    public int getChangedKeyFrameIds(Span<KeyFrameId> ids) => map.ChangedKeyFrames.Take(ids);

    public int getChangedMapPointIds(Span<MapPointId> ids) => map.ChangedPoints.Take(ids);

    public int getChangedSurfaceIds(Span<SurfaceId> ids) => map.ChangedSurfaces.Take(ids);

    public bool getKeyFrame(
        KeyFrameId id,
        out Vector3d position,
        out Matrix33d rotation,
        out int mapPointCount,
        Span<MapPointId> mapPointIds,
        out IslandId islandId
    )
    {
        var keyFrame = map.KeyFrames.GetValueOrDefault(id);
        mapPointCount = keyFrame?.Observations.Keys.Select(static point => point.Id).Order().CopyIfFits(mapPointIds) ?? 0;
        islandId = keyFrame?.Island ?? IslandId.None;
        return (keyFrame?.View.Pose).TrySplit(out position, out rotation);
    }

    public bool getMapPoint(
        MapPointId id,
        out Vector3d position,
        out Vector3d averageDirectionToCameras,
        out float level0Distance,
        out float parallaxScore,
        out int keyFrameCount,
        Span<KeyFrameId> keyFrameIds
    )
    {
        var point = map.Points.GetValueOrDefault(id);
        position = point?.Position.ToDouble() ?? default;
        averageDirectionToCameras = point?.AverageDirectionToCameras.ToDouble() ?? default;
        level0Distance = point?.OriginDistance ?? 0;
        parallaxScore = point?.Parallax ?? 0;
        keyFrameCount = point?.Observers.Select(static keyFrame => keyFrame.Id).CopyIfFits(keyFrameIds) ?? 0;
        return point is not null;
    }

    public bool getSurface(
        SurfaceId id,
        out Vector3d origin,
        out Vector3d normal,
        out Matrix33d worldToPlane,
        out int mapPointCount,
        out int convexHullSize
    )
    {
        var surface = map.Surfaces.GetValueOrDefault(id);
        origin = surface?.Plane.Origin.ToDouble() ?? default;
        normal = surface?.Plane.Normal.ToDouble() ?? default;
        worldToPlane = surface is null ? default : Quaternion.Conjugate(surface.Plane.ToWorld).ToMatrix();
        mapPointCount = surface?.PointIds.Length ?? 0;
        convexHullSize = surface?.Hull.Length ?? 0;
        return surface is not null;
    }

    public void getSurfaceMapPoints(SurfaceId id, Span<MapPointId> ids) => map.Surfaces.GetValueOrDefault(id)?.PointIds.CopyIfFits(ids);

    public void getSurfaceConvexHullPoints(SurfaceId id, Span<Vector2> hull) => map.Surfaces.GetValueOrDefault(id)?.Hull.CopyIfFits(hull);

    public int getMapPointReconstructionEdgeLength() => Patch.EdgePixels;

    public bool getMapPointReconstruction(MapPointId id, Span<Color32> patch, out Vector3d up)
    {
        const int Edge = Patch.EdgePixels;
        up = default;
        if (!map.Points.TryGetValue(id, out var point))
            return false;
        for (var i = 0; i < Edge * Edge; i++)
        {
            var brightness = point.Patch.Pixels.Pixels[(Edge - 1 - i / Edge) * Edge + i % Edge];
            patch[i] = new Color32(brightness, brightness, brightness);
        }
        var (pose, camera) = point.Origin.View;
        var height = Edge * pose.ToCamera(point.Position).Z / camera.cameraYPixelsPerUnitZ;
        up = pose.DirectionToWorld(new Vector3(0, -height, 0)).ToDouble();
        return true;
    }

    public int getEssentialEdgesIfArraysBigEnough(
        int minCovisibilityForExtraEdges,
        KeyFrameId id,
        Span<KeyFrameId> linkedKeyFrames,
        Span<int> sharedFeatureCounts
    )
    {
        if (!map.KeyFrames.TryGetValue(id, out var keyFrame))
            return 0;
        var shared = keyFrame.CountSharedPoints().ToDictionary();
        var linked = map.KeyFrames.Values.Where(IsLinked).ToList();
        linked.Select(other => shared.GetValueOrDefault(other)).CopyIfFits(sharedFeatureCounts);
        return linked.Select(static other => other.Id).CopyIfFits(linkedKeyFrames);

        bool IsLinked(StoredKeyFrame other) =>
            other == keyFrame.Parent
            || other.Parent == keyFrame
            || (shared.TryGetValue(other, out var count) && count >= minCovisibilityForExtraEdges);
    }

    public int getKeyFrameFeaturesIfArraysBigEnough(
        KeyFrameId id,
        out int pixelWidth,
        out int pixelHeight,
        out CameraIntrinsics intrinsics,
        Span<KeyFrameFeature> features
    )
    {
        var keyFrame = map.KeyFrames.GetValueOrDefault(id);
        pixelWidth = (int)(keyFrame?.ImageSize.X ?? 0);
        pixelHeight = (int)(keyFrame?.ImageSize.Y ?? 0);
        intrinsics = keyFrame?.View.Camera ?? default;
        return keyFrame?.Features.Features.Select(WithoutDeletedPoint).CopyIfFits(features) ?? 0;

        KeyFrameFeature WithoutDeletedPoint(KeyFrameFeature feature) =>
            map.Points.ContainsKey(feature.mapPointId) ? feature : feature with { mapPointId = MapPointId.None };
    }

    public int beginSave()
    {
        // A key frame that is saved before it has been described could never be recognised again.
        module.WaitUntilIdle();
        lock (map.Gate)
            saved = MapFile.Write(map);
        return saved.Length;
    }

    public void finishSave(Span<byte> dataOut)
    {
        saved.CopyTo(dataOut);
        saved = [];
    }

    public void load(ReadOnlySpan<byte> bytes) => module.ReplaceMap(MapFile.Read(bytes));

    private void SetSubscribed(MapChangeSubscription kind, bool isSubscribed)
    {
        if (kind == MapChangeSubscription.KEY_FRAME)
            map.ChangedKeyFrames.IsSubscribed = isSubscribed;
        else if (kind == MapChangeSubscription.MAP_POINT)
            map.ChangedPoints.IsSubscribed = isSubscribed;
        else if (kind == MapChangeSubscription.SURFACE)
            map.ChangedSurfaces.IsSubscribed = isSubscribed;
    }
}
