using System.Collections.Concurrent;

namespace Tarvel.Vision;

/// <summary>Knows which target carries which dots, and reads them on the threads of recognition and tracking.</summary>
internal sealed class MarkReaderModule(VisionEngine engine) : EngineModule(engine, ModuleType.MARKREADER2D), IMarkReader2d
{
    private readonly Setting requiredReads = Setting.Int("requiredAgreeingReads", 3);
    private readonly List<DotLayout?> layouts = [];
    private readonly ConcurrentDictionary<TargetId, (DotLayout? Layout, float Scale)> targets = new();

    public override IReadOnlyList<Setting> Settings => [requiredReads];

    public MarkLayoutId provideMarkLayout(ReadOnlySpan<Vector2> points, ReadOnlySpan<float> angles)
    {
        layouts.Add(DotLayout.TryCreate(points, angles));
        return (MarkLayoutId)(layouts.Count - 1);
    }

    public void provideTarget(TargetId targetId, MarkLayoutId markLayoutId, MarkId markId, float markLayoutScale) =>
        targets[targetId] = (layouts[(int)markLayoutId], markLayoutScale);

    /// <summary>Adds one frame's read to the earlier ones. Null for a target without marks. Any thread may call it.</summary>
    public MarkReads? Read(InputFrame frame, TargetId targetId, in Homography homography, MarkReads? earlier)
    {
        if (!targets.TryGetValue(targetId, out var target) || target.Layout is null)
            return null;
        var result = new MarkReadResult();
        var toFrame = homography * Homography.Scaling(new Vector2(target.Scale));
        var dots = target.Layout.Read(frame, toFrame, result);
        return MarkReads.Add(earlier, dots, result, Math.Max(1, requiredReads.AsInt));
    }

    protected override void Clear()
    {
        layouts.Clear();
        targets.Clear();
    }
}
