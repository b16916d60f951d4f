/*
 * Finds registered targets in camera frames and hands the outcome to the program through getters.
 * Targets are registered with provideTarget, then notifyTracking2dFinished starts a job that runs
 * a FrameSearch and puts a new Results object into latest. The program calls lockResults, reads
 * the instances by index, passes back tracking ids and calls unlockResults. No further search
 * starts until the newest results are marked as handled. Each search builds on the results before
 * it, to continue mark reads and to count how often an instance was missed.
 */
namespace Tarvel.Vision;

/// <summary>Searches the latest frame whenever it is idle, and publishes each search's results as a whole.</summary>
internal sealed class RecognitionModule(VisionEngine engine, TrackingModule tracking, MarkReaderModule markReader)
    : EngineModule(engine, ModuleType.RECOGNITION2D),
        IRecognition2d
{
    /// <summary>An instance that is not found again is reported without a homography so many times.</summary>
    private const int MaxFailures = 2;

    private readonly Setting maxInstances = Setting.Int("maxInstancesPerAnalysedFrame", 3);
    private readonly Setting minRoughFraction = Setting.Float("minimumTargetRoughMatchesFraction", 0.05f);
    private readonly Setting minFineFraction = Setting.Float("minimumTargetFineMatchesFraction", 0.1f);
    private readonly Setting minInliersFraction = Setting.Float("minimumTargetInliersFraction", 0.05f);

    /// <summary>From the frame of one search to that of the next, so that an empty table does not keep a core busy.</summary>
    private readonly Setting minIntervalMilliseconds = Setting.Int("minimumAnalysisIntervalMilliseconds", 100);

    private readonly List<RecognitionTarget> targets = [];

    /// <summary>Built and used by the jobs only.</summary>
    private FeatureIndex? index;
    /// <summary>
    /// The job replaces the whole object in one assignment, so a reader on another thread gets the
    /// old results or the new ones, but no mix.
    /// </summary>
    private volatile Results latest = Results.None;
    private Results? locked;
    /// <summary>
    /// Starts as the same object as latest, so the first search need not wait for the program.
    /// </summary>
    private Results handled = Results.None;
    private (FrameId Id, long TimestampMilliseconds)? lastSearched;

    public override IReadOnlyList<Setting> Settings =>
        [maxInstances, minRoughFraction, minFineFraction, minInliersFraction, minIntervalMilliseconds];

    private Results Current => locked ?? latest;

    public TargetId provideTarget(
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        ReadOnlySpan<byte> briskKeypoints,
        ReadOnlySpan<byte> briskDescriptors
    )
    {
        if (
            TargetFormat.FindProblem(pixelWidth, pixelHeight, briskKeypointCount, briskKeypoints.Length, briskDescriptors.Length) is { } why
        )
            throw new ArgumentException($"The target is refused: {why}");
        var size = new Vector2(pixelWidth, pixelHeight);
        // The id is the position in the list, and notifyTracking2dFinished looks targets up by it.
        // So targets are only appended until Clear, and a refused one throws before it takes a
        // place.
        var target = new RecognitionTarget(
            (TargetId)targets.Count,
            size,
            TargetFormat.ReadKeypoints(briskKeypoints, briskKeypointCount, size),
            TargetFormat.ReadDescriptors(briskDescriptors, briskKeypointCount),
            TargetFormat.ReadThumbnail(briskDescriptors, briskKeypointCount)
        );
        targets.Add(target);
        return target.Id;
    }

    /// <summary>
    /// Pins one object, so that counts and indices stay in step even if a running job replaces
    /// latest before unlockResults.
    /// </summary>
    public void lockResults() => locked = latest;

    public FrameId getResultsFrameId() => Current.FrameId;

    public int countInstancesInInput() => Current.Instances.Count;

    public Recognition2d.ActiveInstance getInstanceInInput(int instanceIndex)
    {
        var instance = Current.Instances[instanceIndex];
        var homography = instance.Failures == 0 ? instance.Homography : default;
        return new Recognition2d.ActiveInstance(instance.Target.Id, instance.FineMatchesFraction, instance.Failures, homography);
    }

    public int countTargetMatchInformations() => Current.Attempts.Count;

    public TargetMatchInformation getTargetMatchInformation(int targetMatchInformationIndex) =>
        Current.Attempts[targetMatchInformationIndex];

    /// <summary>
    /// An instance has no reads if it came from the tracker, was not found again, or its target has
    /// no dots.
    /// </summary>
    public void getMarkReadResultForInstance(int instanceIndex, MarkReadResult markReadResult)
    {
        if (Current.Instances[instanceIndex].Marks is { } marks)
            marks.Latest.CopyTo(markReadResult);
        else
            markReadResult.Clear();
    }

    public void provideTrackingIdForInstance(int instanceIndex, TrackingId trackingId)
    {
        if (Current.Instances[instanceIndex].Marks is { } marks)
            tracking.ContinueMarkReads(trackingId, marks);
    }

    public void notifyAllTrackingIdsProvided() => handled = Current;

    public void unlockResults()
    {
        // A handler that threw has kept the program from notifying us. The searches must go on all the same.
        notifyAllTrackingIdsProvided();
        // Comes last because Current must still be the locked object when it is marked as handled.
        // Otherwise results that arrived in the meantime would count as handled unseen.
        locked = null;
    }

    public void notifyTracking2dFinished()
    {
        // Before the last results are handled, the tracker lacks their instances, and a search would find them once more.
        if (IsBusy || latest != handled || targets.Count == 0 || Core.LatestFrame is not { } frame || !IsDue(frame))
            return;
        lastSearched = (frame.Id, frame.TimestampMilliseconds);

        // With a full tracker the limit is 0: the job then skips the search but still reports
        // tracked and missing instances.
        var limits = new SearchLimits(
            tracking.IsFull ? 0 : maxInstances.AsInt,
            minRoughFraction.AsFloat,
            minFineFraction.AsFloat,
            minInliersFraction.AsFloat
        );
        // The job gets a copy, as provideTarget may add to the list while it runs.
        var known = targets.ToArray();
        // The cast to uint drops negative ids too: -1 becomes 4294967295, which is below no array
        // length.
        var tracked = tracking
            .GetPlacesIn(frame.Id)
            .Where(place => (uint)place.TargetId < known.Length)
            .Select(place => new FoundInstance(known[(int)place.TargetId], place.Homography, FineMatchesFraction: 1))
            .ToList();
        // Read separately, because the limit above is 0 when the tracker is full.
        var maxReported = maxInstances.AsInt;
        StartJob("recognition", [frame], () => latest = Analyse(frame, known, tracked, limits, maxReported));
    }

    protected override void Clear()
    {
        targets.Clear();
        // Analyse rebuilds the index only when the target count differs. Without this, an equal
        // number of new targets would be matched against the old descriptors.
        index = null;
        latest = Results.None;
        handled = Results.None;
        lastSearched = null;
    }

    private bool IsDue(InputFrame frame)
    {
        if (lastSearched is not { } last)
            return true;
        // Timestamps start again when the capture does.
        var elapsed = Math.Abs(frame.TimestampMilliseconds - last.TimestampMilliseconds);
        // A jump back from 50000 to 20 gives 49980, so the frame is due at once. The id check
        // keeps a frame from being searched twice in a row, even with an interval of 0.
        return frame.Id != last.Id && elapsed >= minIntervalMilliseconds.AsInt;
    }

    private Results Analyse(InputFrame frame, RecognitionTarget[] known, List<FoundInstance> tracked, SearchLimits limits, int maxReported)
    {
        if (index?.TargetCount != known.Length)
            index = new FeatureIndex(known);
        var search = new FrameSearch(frame, index, limits);
        var found = limits.MaxInstances > 0 ? search.Run(tracked.ConvertAll(static instance => instance.Outline)) : [];

        var previous = latest.Instances;
        var instances = found.ConvertAll(instance => instance with { Marks = ReadMarks(instance) });
        instances.AddRange(tracked);
        // Failures go from 0 to 1 to 2, then the instance is dropped. Only targets are compared,
        // so if one of two copies vanishes, it is dropped at once.
        var missing = previous
            .Where(old => old.Failures < MaxFailures && !instances.Exists(instance => instance.Target == old.Target))
            .Select(static old => old with { Failures = old.Failures + 1, Marks = null });
        // The limit cuts missing instances first. With a limit of 3, two found and one tracked
        // leave no room for a missing one, and the next search no longer knows it.
        return new Results(frame.Id, [.. instances.Concat(missing).Take(maxReported)], search.Attempts);

        MarkReads? ReadMarks(FoundInstance instance)
        {
            // The place tells copies of one target apart. Without a match, the reads start afresh.
            var before = previous.FirstOrDefault(old => old.Target == instance.Target && old.Outline.IsAtSamePlace(instance.Outline));
            return markReader.Read(frame, instance.Target.Id, instance.Homography, before?.Marks);
        }
    }

    /// <summary>
    /// Compared by reference, so even a search that finds nothing gives new results to be handled.
    /// </summary>
    private sealed class Results(FrameId frameId, IReadOnlyList<FoundInstance> instances, IReadOnlyList<TargetMatchInformation> attempts)
    {
        public static readonly Results None = new(FrameId.NoFrame, [], []);

        public FrameId FrameId => frameId;

        public IReadOnlyList<FoundInstance> Instances => instances;

        public IReadOnlyList<TargetMatchInformation> Attempts => attempts;
    }
}
