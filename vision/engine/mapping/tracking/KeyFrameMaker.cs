namespace Tarvel.Vision;

/// <summary>Decides when a frame becomes a key frame, and turns flow points into map points there.</summary>
internal sealed class KeyFrameMaker(MapStore map, OpticalFlow flow, LocalMapper mapper)
{
    /// <summary>A key frame is due after moving by this share of the scene's depth, or turning by this angle, or some of both.</summary>
    private const float SpacingDepthShare = 0.08f;
    private const float SpacingDegrees = 12;

    /// <summary>With fewer map points in view, key frames come twice as often.</summary>
    private const int FewPoints = 100;
    private const int MaxQueuedKeyFrames = 2;
    private const float MinParallaxDegrees = 2;
    private const float MaxErrorPixels = 0.8f;

    public bool IsDue(IslandId island, CameraPose pose)
    {
        if (mapper.QueueSize >= MaxQueuedKeyFrames)
            return false;
        lock (map.Gate)
        {
            var depths = flow
                .Points.Select(static it => it.MapPoint)
                .OfType<StoredPoint>()
                .Select(it => pose.ToCamera(it.Position).Z)
                .ToList();
            var spacing = depths.Median() * SpacingDepthShare;
            var nearest = map
                .KeyFrames.Values.Where(keyFrame => keyFrame.Island == island)
                .Select(static keyFrame => keyFrame.View.Pose)
                .Min(other => Vector3.Distance(other.Position, pose.Position) / spacing + other.AngleTo(pose) / SpacingDegrees);
            return nearest > (depths.Count < FewPoints ? 0.5f : 1);
        }
    }

    public void Add(WorkingFrame frame, IslandId island, CameraPose pose)
    {
        StoredKeyFrame keyFrame;
        lock (map.Gate)
        {
            keyFrame = map.AddKeyFrame(island, frame, pose);
            flow.Points.RemoveAll(point => point.MapPoint is null && !TryTriangulate(point, keyFrame.View, frame.Image));
            foreach (var point in flow.Points)
                if (point.MapPoint is { } known && map.Points.ContainsKey(known.Id))
                    map.Observe(keyFrame, known, point.Position);
            keyFrame.Parent = keyFrame.CountSharedPoints().FirstOrDefault().Key;
        }
        AddCorners(frame, keyFrame);
        mapper.Enqueue(keyFrame, frame.Copy());
    }

    /// <summary>Starts to follow new corners, which a later key frame will triangulate.</summary>
    public void AddCorners(WorkingFrame frame, StoredKeyFrame keyFrame)
    {
        foreach (var point in flow.AddCorners(frame))
            point.Origin = (keyFrame, point.Position, Patch.Cut(frame.Image, point.Position));
    }

    /// <summary>False if the point fits no position. One that has not moved enough yet is left for a later key frame.</summary>
    private bool TryTriangulate(FlowPoint point, View view, GrayImage image)
    {
        var (keyFrame, firstPixel, patch) = point.Origin!.Value;
        var origin = keyFrame.View;
        if (View.AngleBetween(origin.RayThrough(firstPixel), view.RayThrough(point.Position)) < MinParallaxDegrees)
            return true;

        var rough = View.Triangulate(origin, firstPixel, view, point.Position);
        if (patch.Find(origin, rough, origin.Pose.Position - rough, view, image, point.Position) is not { } pixel)
            return false;
        var position = View.Triangulate(origin, firstPixel, view, pixel);
        if (origin.ErrorOf(position, firstPixel) > MaxErrorPixels || view.ErrorOf(position, pixel) > MaxErrorPixels)
            return false;
        point.Position = pixel;
        point.MapPoint = map.AddPoint(position, keyFrame, firstPixel, patch);
        return true;
    }
}
