namespace Tarvel.Vision;

/// <summary>Where the flow points were in a recent frame. Immutable, so that the main thread can read it.</summary>
internal sealed class HistoricFrame(WorkingFrame frame, CameraPose? pose, IReadOnlyList<FlowPoint> points)
{
    private readonly long[] serials = [.. points.Select(static point => point.Serial)];
    private readonly Vector2[] positions = [.. points.Select(static point => point.Position)];

    public FrameId Id { get; } = frame.Id;

    public CameraPose? Pose => pose;

    /// <summary>Kept only for a frame without a pose, which may become an island's first key frame.</summary>
    public WorkingFrame? Frame { get; } = pose is null ? frame.Copy() : null;

    /// <summary>Null if the point did not exist yet.</summary>
    public Vector2? PositionOf(long serial) => Array.BinarySearch(serials, serial) is >= 0 and var index ? positions[index] : null;
}
