namespace Tarvel.Vision;

/// <summary>A flow point as one frame left it.</summary>
/// <param name="WorldPosition">Zero unless the state is <see cref="FlowPointState._3d"/>.</param>
internal readonly record struct FlowPointReport(
    long Serial,
    Vector2 Position,
    float OpticalError,
    FlowPointState State,
    float InitOutlierRatio,
    Vector3 WorldPosition
);

/// <summary>The tracker's state after one frame. Immutable, so that the main thread can read it while the next is tracked.</summary>
internal sealed record TrackerReport
{
    public FrameId FrameId { get; init; } = FrameId.NoFrame;

    /// <summary>Null while there is no map, or the camera is lost.</summary>
    public CameraPose? Pose { get; init; }

    /// <inheritdoc cref="WorkingFrame.Scale"/>
    public float Scale { get; init; } = 1;

    public FlowPointReport[] FlowPoints { get; init; } = [];

    public HistoricFrame[] History { get; init; } = [];

    /// <summary>In ascending order.</summary>
    public MapPointId[] TrackedIds { get; init; } = [];

    public float AverageParallaxPixels { get; init; }

    public float AverageAgeFrames { get; init; }

    public FrameId FirstInitialisation { get; init; } = FrameId.NoFrame;

    public FrameId FirstInitialisationOldest { get; init; } = FrameId.NoFrame;

    public FrameId LastInitialisation { get; init; } = FrameId.NoFrame;

    public FrameId LastAttemptedRelocalisation { get; init; } = FrameId.NoFrame;

    public FrameId LastSuccessfulRelocalisation { get; init; } = FrameId.NoFrame;
}
