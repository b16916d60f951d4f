using Tarvel.Vision;

namespace Tarvel;

/// <summary>Holds the targets, mark layouts and marks of one load. Each is either pending, or known to the engine under its id.</summary>
public sealed class Target2dManager
{
    private static readonly Logger logger = Logging.GetLogger(typeof(Target2dManager));

    private readonly Dictionary<string, Target2dSet> sets = [];
    private readonly Queue<Target2d> pendingTargets = [];
    private readonly Dictionary<TargetId, Target2d> targets = [];
    private readonly Queue<MarkLayout2d> pendingMarkLayouts = [];
    private readonly Dictionary<MarkLayoutId, MarkLayout2d> markLayouts = [];
    private readonly Queue<Mark2d> pendingMarks = [];

    /// <summary>A list, because all marks get the same id, and each must return to pending when the mark reader stops.</summary>
    private readonly List<Mark2d> marks = [];
    private readonly List<string> refusedSets = [];
    private int asyncLoadsInProgress;

    /// <summary>The names of the sets that were missing or broken. They have added no target.</summary>
    public IReadOnlyList<string> RefusedSets => refusedSets;

    /// <summary>Loads a set's file in a later frame.</summary>
    public void AddTargetSet(string targetSetDirectory, string targetSetName)
    {
        asyncLoadsInProgress++;
        AsyncLoader.LoadBinaryAsset(
            Path.Combine(targetSetDirectory, targetSetName + Target2dSet.FileExtension),
            bytes =>
            {
                asyncLoadsInProgress--;
                AddTargetSet(new PreloadedTargetSet(targetSetName, bytes));
            }
        );
    }

    /// <summary>Adds a set whole. One that is broken or has no usable target is logged and listed in <see cref="RefusedSets"/>.</summary>
    public void AddTargetSet(PreloadedTargetSet preloadedTargetSet)
    {
        var readTargets = new List<Target2d>();
        var readLayouts = new List<MarkLayout2d>();
        var readMarks = new List<Mark2d>();
        var set = new Target2dSet(readTargets.Add, readLayouts.Add, readMarks.Add);
        try
        {
            set.LoadFromVexilVConfig(new MemoryStream(preloadedTargetSet.Bytes ?? throw new IOException("The file is missing")));
            readTargets.RemoveAll(static target => !IsUsable(target));
            if (readTargets.Count == 0)
                throw new InvalidDataException("It holds no usable target");
            if (!sets.TryAdd(set.Id, set))
                throw new InvalidDataException($"Another set has the id '{set.Id}'");
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or FormatException or VexilVException)
        {
            logger.LogError($"Target set '{preloadedTargetSet.Name}' is refused: {exception.Message}");
            refusedSets.Add(preloadedTargetSet.Name);
            return;
        }
        readLayouts.ForEach(AddMarkLayout);
        readMarks.ForEach(AddMark);
        readTargets.ForEach(pendingTargets.Enqueue);
    }

    /// <summary>A target with an impossible size, or whose features do not fit their count, is logged and left out.</summary>
    public void AddTarget(Target2d target)
    {
        if (IsUsable(target))
            pendingTargets.Enqueue(target);
    }

    public void AddMarkLayout(MarkLayout2d markLayout) => pendingMarkLayouts.Enqueue(markLayout);

    public void AddMark(Mark2d mark) => pendingMarks.Enqueue(mark);

    public void ProvideToRecognition2d(Recognition2d recognition2d)
    {
        while (pendingTargets.TryDequeue(out var target))
        {
            // Checked again, because its binary data may have been cleared since an earlier hand-over.
            if (!IsUsable(target))
                continue;
            target.ProvideToRecognition2d(recognition2d);
            targets.Add(target.Id, target);
        }
    }

    public void ProvideToTracking2d(Tracking2d tracking2d)
    {
        foreach (var target in targets.Values.Where(IsUsable))
            target.ProvideToTracking2d(tracking2d);
    }

    public void ProvideToMarkReader2d(MarkReader2d markReader2d)
    {
        while (pendingMarkLayouts.TryDequeue(out var layout))
        {
            layout.ProvideToMarkReader2d(markReader2d);
            markLayouts.Add(layout.Id, layout);
        }
        while (pendingMarks.TryDequeue(out var mark))
        {
            mark.ProvideToMarkReader2d(markReader2d);
            marks.Add(mark);
        }
        foreach (var target in targets.Values)
            target.ProvideToMarkReader2d(markReader2d);
    }

    public void ResetAllTargetsToPending()
    {
        foreach (var target in targets.Values)
        {
            target.ClearId();
            pendingTargets.Enqueue(target);
        }
        targets.Clear();
    }

    public void ResetAllMarksAndMarkLayoutsToPending()
    {
        foreach (var layout in markLayouts.Values)
        {
            layout.ClearId();
            pendingMarkLayouts.Enqueue(layout);
        }
        markLayouts.Clear();
        foreach (var mark in marks)
        {
            mark.ClearId();
            pendingMarks.Enqueue(mark);
        }
        marks.Clear();
    }

    public Target2dSet? GetTarget2DSet(string id) => sets.GetValueOrDefault(id);

    public Target2d? GetTarget(TargetId id) => targets.GetValueOrDefault(id);

    public Target2d? GetTarget(Func<Target2d, bool> predicate) => targets.Values.FirstOrDefault(predicate);

    /// <summary>Those that recognition holds.</summary>
    public IReadOnlyCollection<Target2d> GetTargets() => targets.Values;

    public bool IsLoadingInProgress() => asyncLoadsInProgress > 0;

    private static bool IsUsable(Target2d target)
    {
        var problem = TargetFormat.FindProblem(
            target.PixelWidth,
            target.PixelHeight,
            target.BriskKeypointCount,
            target.BriskKeypoints?.Length ?? 0,
            target.BriskDescriptors?.Length ?? 0
        );
        float[] lengths = [target.RealWorldWidth, target.RealWorldHeight, target.InGameWidth, target.InGameHeight];
        if (!lengths.All(static length => float.IsFinite(length) && length > 0))
            problem ??= "its printed or in-game size is not a positive number";
        if (problem is not null)
            logger.LogError($"Target '{target.Name}' is refused: {problem}");
        return problem is null;
    }
}
