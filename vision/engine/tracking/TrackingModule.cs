/*
 * Keeps the known targets and their running tracks, and moves the tracks forward in a background
 * job. A track starts in addActiveTarget; from then on, each new frame or call to
 * isWaitingForTracking lets CatchUp start a job for those that lag behind, unless one is still
 * running. Losing a track only sets its flag, which hides it from lookups and counts at once;
 * CatchUp drops it from the list later.
 */
namespace Tarvel.Vision;

/// <summary>Brings every track up to the latest frame, and has the program wait for that.</summary>
internal sealed class TrackingModule(VisionEngine engine, MarkReaderModule markReader)
    : EngineModule(engine, ModuleType.TRACKING2D),
        ITracking2d
{
    private readonly Setting maxInstances = Setting.Int("maxConcurrentInstances", 3);
    private readonly Dictionary<TargetId, TrackingTarget> targets = [];
    private readonly List<Track> tracks = [];
    private int lastTrackingId;

    public override IReadOnlyList<Setting> Settings => [maxInstances];

    public override bool IsHoldingFrame => IsBusy;

    public bool IsFull => IsEnabled && LiveTracks.Count() >= maxInstances.AsInt;

    private IEnumerable<Track> LiveTracks => tracks.Where(static track => !track.IsLost);

    public IEnumerable<(TargetId TargetId, Homography Homography)> GetPlacesIn(FrameId frame) =>
        LiveTracks.Select(track => (track.Target.Id, track.HomographyIn(frame)));

    /// <summary>
    /// Reads that the track already has win over the ones passed in.
    /// </summary>
    public void ContinueMarkReads(TrackingId trackingId, MarkReads reads) => Find(trackingId)?.Marks ??= reads;

    public void provideTarget(
        TargetId targetId,
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        ReadOnlySpan<byte> briskKeypoints,
        ReadOnlySpan<byte> rawImageFile
    )
    {
        var size = new Vector2(pixelWidth, pixelHeight);
        var keypoints = TargetFormat.ReadKeypoints(briskKeypoints, briskKeypointCount, size);
        // Replaces a target of the same id. Tracks already running keep the object they were
        // started with.
        targets[targetId] = new TrackingTarget(targetId, size, keypoints, rawImageFile.ToArray());
    }

    public TrackingId addActiveTarget(TargetId targetId, FrameId frameId, in Homography homography)
    {
        if (IsFull || !targets.TryGetValue(targetId, out var target) || !TargetTemplate.IsPlausible(homography, target.Size))
            return TrackingId.None;
        // Places are compared in the frame where the target was found, because a track may have
        // moved on since.
        foreach (var track in LiveTracks)
            if (track.IsSameInstance(target, frameId, homography))
                return TrackingId.None;

        // Clear leaves the counter alone, so an id from before it does not match a later track.
        var id = (TrackingId)(++lastTrackingId);
        tracks.Add(new Track(id, target, frameId, homography));
        return id;
    }

    public bool isWaitingForTracking()
    {
        // Starts work on a frame that came in while the previous job ran, before asking whether to
        // wait.
        CatchUp();
        return Core.IsHoldingFrame;
    }

    public bool getActiveTargetState(TrackingId trackingId, out Homography homography, MarkReadResult markReadResult)
    {
        var track = Find(trackingId);
        homography = track?.Homography ?? default;
        if (track is { NeedsMarks: true, Marks: { } marks })
            marks.Latest.CopyTo(markReadResult);
        else
            markReadResult.Clear();
        return track is not null;
    }

    public void setActiveTargetNeedsMarkBits(TrackingId trackingId, bool needsMarkBits) => Find(trackingId)?.NeedsMarks = needsMarkBits;

    public bool getActiveTargetNeedsMarkBits(TrackingId trackingId) => Find(trackingId) is { NeedsMarks: true };

    public void forceTargetLoss(TrackingId trackingId) => Find(trackingId)?.IsLost = true;

    public override void OnFrame(InputFrame frame) => CatchUp();

    protected override void Clear()
    {
        targets.Clear();
        tracks.Clear();
    }

    private Track? Find(TrackingId trackingId) => tracks.Find(track => track.Id == trackingId && !track.IsLost);

    private void CatchUp()
    {
        if (IsBusy || Core.LatestFrame is not { } latest)
            return;
        tracks.RemoveAll(static track => track.IsLost);
        var behind = tracks.FindAll(track => track.LatestFrame < latest.Id);
        if (behind.Count == 0)
            return;

        var oldest = behind.Min(static track => track.LatestFrame);
        // Includes the frame the slowest track already has, since Track.Advance needs one at or
        // after its own to prepare the target. With tracks at frames 10 and 12 and the latest at
        // 13, the job gets 10 to 13, and the second track steps only through 13.
        var frames = Core.RecentFrames.Where(frame => frame.Id >= oldest).ToArray();
        StartJob("tracking", frames, () => Advance(behind, frames));
    }

    private void Advance(List<Track> behind, InputFrame[] frames)
    {
        var latest = frames[^1].Id;
        try
        {
            // Each track is compared only with those before it, which have already been advanced,
            // so of two that coincide the earlier one survives.
            foreach (var (index, track) in behind.Index())
            {
                track.Advance(frames, markReader);
                // When one copy of a card slides over another, both tracks end on the upper one.
                if (behind.Take(index).Any(older => !older.IsLost && older.IsSameInstance(track.Target, latest, track.Homography)))
                    track.IsLost = true;
            }
        }
        finally
        {
            // After an exception, a track that stayed behind would start this job again for ever, and the picture would freeze.
            foreach (var track in behind.Where(track => track.LatestFrame < latest))
                track.IsLost = true;
        }
    }
}
