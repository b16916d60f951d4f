using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Starts an island of the map from an older frame and the current one.</summary>
internal sealed class Initialiser(MapStore map, OpticalFlow flow, LocalMapper mapper, VisualiserCalls visualiser)
{
    private const int MinPoints = 60;
    private const float MinPointParallaxDegrees = 1;

    /// <summary>New corners are added when only this share of the points is left.</summary>
    private const float TopUpShare = 0.85f;

    private int countAfterTopUp;

    /// <summary>The new island's two key frames; null if none can be started yet. The median depth in the first is one unit.</summary>
    public (StoredKeyFrame First, StoredKeyFrame Second)? TryStart(WorkingFrame frame)
    {
        if (flow.Points.Count < Math.Max(MinPoints, countAfterTopUp * TopUpShare))
        {
            flow.AddCorners(frame);
            countAfterTopUp = flow.Points.Count;
        }
        if (flow.Points.Count < MinPoints || !flow.TryRemember(frame, pose: null))
            return null;

        // The points are ordered by age, so a frame that saw this one saw all before it too.
        var youngestNeeded = flow.Points[Math.Max(MinPoints, flow.Points.Count / 2) - 1];
        var stretch = flow.History.SkipWhile(old => old.PositionOf(youngestNeeded.Serial) is null).ToList();
        if (stretch.Count < 3)
            return null;
        var seeds = FindSeeds(stretch[0], stretch[stretch.Count / 2], frame);
        if (seeds.Count < MinPoints)
            return null;

        var solver = new TwoViewSolver(seeds.ConvertAll(static seed => seed.Trail), frame.Camera);
        var motion = solver.Solve();
        RecordAttempt(frame.Id, seeds.ConvertAll(static seed => seed.Point), solver);
        return motion is null ? null : CreateIsland(stretch[0].Frame!, frame, seeds, motion);
    }

    private static Homography FitHomography(IEnumerable<Vector2> from, IEnumerable<Vector2> to)
    {
        using var source = Mat.FromArray(from.Select(OpenCv.ToCv));
        using var destination = Mat.FromArray(to.Select(OpenCv.ToCv));
        using var homography = Cv2.FindHomography(source, destination, HomographyMethods.LMedS);
        return homography.ToHomography();
    }

    // While the camera rolls or approaches, flow drifts by pixels, and that can make the wrong motion fit best. So each point's
    // patch from the oldest frame is looked for again in the other two.
    private List<Seed> FindSeeds(HistoricFrame oldest, HistoricFrame middle, WorkingFrame frame)
    {
        var points = flow.Points.FindAll(point => oldest.PositionOf(point.Serial) is not null);
        var firstPixels = points.ConvertAll(point => oldest.PositionOf(point.Serial)!.Value);
        var middlePixels = points.ConvertAll(point => middle.PositionOf(point.Serial)!.Value);
        var fromMiddle = FitHomography(middlePixels, firstPixels);
        var fromLast = FitHomography(points.Select(static point => point.Position), firstPixels);

        var seeds = new List<Seed>();
        foreach (var (i, point) in points.Index())
        {
            var patch = Patch.Cut(oldest.Frame!.Image, firstPixels[i]);
            var inMiddle = patch.Find(fromMiddle, middle.Frame!.Image, middlePixels[i]);
            var inLast = patch.Find(fromLast, frame.Image, point.Position);
            if (inMiddle is not null && inLast is not null)
                seeds.Add(new Seed(point, patch, new PointTrail(firstPixels[i], inMiddle.Value, inLast.Value)));
        }
        return seeds;
    }

    private void RecordAttempt(FrameId frameId, List<FlowPoint> points, TwoViewSolver solver)
    {
        if (solver.Hypotheses.MaxBy(static hypothesis => hypothesis.Support) is not { } best)
            return;
        for (var i = 0; i < points.Count; i++)
        {
            var ifFitting = solver.IsInPlane[i] ? FlowPointState.InInitPlane : FlowPointState.OutOfInitPlane;
            points[i].RecordInitAttempt(best.Points[i] is null ? FlowPointState.InitOutlier : ifFitting);
        }
        visualiser.ShowInitialisation(frameId, solver.Hypotheses, points);
    }

    private (StoredKeyFrame, StoredKeyFrame)? CreateIsland(
        WorkingFrame oldest,
        WorkingFrame frame,
        List<Seed> seeds,
        MotionHypothesis motion
    )
    {
        var usable = new List<(Seed Seed, Vector3 Position)>();
        for (var i = 0; i < seeds.Count; i++)
            if (motion.Points[i] is { } position && motion.ParallaxOf(position) >= MinPointParallaxDegrees)
                usable.Add((seeds[i], position));
        if (usable.Count < MinPoints)
            return null;
        var scale = 1 / usable.Select(static it => it.Position.Z).Median();
        var pose = motion.Last.Pose;

        StoredKeyFrame first;
        StoredKeyFrame second;
        lock (map.Gate)
        {
            first = map.AddKeyFrame(map.CreateIsland(), oldest, CameraPose.Identity);
            second = map.AddKeyFrame(first.Island, frame, pose with { Position = pose.Position * scale });
            second.Parent = first;
            foreach (var ((point, patch, trail), position) in usable)
            {
                point.Position = trail.Last;
                point.MapPoint = map.AddPoint(position * scale, first, trail.First, patch);
                map.Observe(second, point.MapPoint, trail.Last);
            }
        }
        flow.Points.RemoveAll(static point => point.MapPoint is null);
        mapper.Enqueue(first, oldest);
        mapper.Enqueue(second, frame.Copy());
        return (first, second);
    }

    private sealed record Seed(FlowPoint Point, Patch Patch, PointTrail Trail);
}
