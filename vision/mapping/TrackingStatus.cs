namespace Tarvel;

/// <summary>What the mapper's two threads are doing. <see cref="Vision.IMapping3d"/> gives the units.</summary>
public sealed record TrackingStatus(
    FrameId firstInitialisedFrameId,
    FrameId firstInitialisedOldestFrameId,
    FrameId lastInitialisedFrameId,
    int flowPointCount,
    int flowPoint3dCount,
    float flowPointAverageParallax,
    float flowPointAverageAge,
    int mappingQueueSize,
    int mappingThreadRecentAverageDuration,
    int activeMapPointCount,
    FrameId lastAttemptedRelocalisationFrameId,
    FrameId lastSuccessfulRelocalisationFrameId
);
