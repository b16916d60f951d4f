using System.Collections.Concurrent;

namespace Tarvel.Vision;

/// <summary>Knows which target carries which dots, and reads them on the threads of recognition and tracking.</summary>
internal sealed class MarkReaderModule(VisionEngine engine) : EngineModule(engine, ModuleType.MARKREADER2D), IMarkReader2d
{
    private readonly Setting requiredReads = Setting.Int("requiredAgreeingReads", 3);
    private readonly List<DotLayout> layouts = [];
    private readonly ConcurrentDictionary<TargetId, (DotLayout Layout, float Scale)> targets = new();

    public override IReadOnlyList<Setting> Settings => [requiredReads];

    public MarkLayoutId provideMarkLayout(ReadOnlySpan<Vector2> points, ReadOnlySpan<float> angles)
    {
        layouts.Add(new DotLayout(points, angles));
        return (MarkLayoutId)(layouts.Count - 1);
    }

    public void provideTarget(TargetId targetId, MarkLayoutId markLayoutId, MarkId markId, float markLayoutScale) =>
        targets[targetId] = (layouts[(int)markLayoutId], markLayoutScale);

    /// <summary>Adds one frame's read to the earlier ones. Null for a target without marks. Any thread may call it.</summary>
    public MarkReads? Read(InputFrame frame, TargetId targetId, in Homography homography, MarkReads? earlier)
    {
        if (!targets.TryGetValue(targetId, out var target))
            return null;
        var result = new MarkReadResult();
        var toFrame = homography * Homography.Scaling(new Vector2(target.Scale));
        if (target.Layout.Read(frame.Image, toFrame, result) is not { } bits || !MarkCode.HasValidCrc(bits))
            return new MarkReads(result, earlier?.Bits ?? 0, earlier?.AgreeingCount ?? 0);

        var agreeingCount = bits == earlier?.Bits ? earlier.AgreeingCount + 1 : 1;
        if (agreeingCount >= requiredReads.AsInt)
            result.MarkBits = bits;
        return new MarkReads(result, bits, agreeingCount);
    }

    protected override void Clear()
    {
        layouts.Clear();
        targets.Clear();
    }
}
