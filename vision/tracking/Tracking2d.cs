/*
 * Passes each call unchanged to the tracking module of the vision library and keeps no record of
 * targets or instances. Tracking2dBehaviour keeps those records: it adds an instance, then in each
 * pass asks IsWaitingForTracking before it reads any state.
 */
using Tarvel.Vision;

namespace Tarvel;

/// <summary>The calls of the tracking module. <see cref="ITracking2d"/> says what each does.</summary>
public sealed class Tracking2d
{
    /// <summary>
    /// Taken once, at construction, so an existing object keeps its module even if
    /// VisionLibrary.Current changes.
    /// </summary>
    private readonly ITracking2d module = VisionLibrary.Current.Tracking2d;

    public void ProvideTarget(
        TargetId targetId,
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        byte[]? briskKeypoints,
        byte[] rawImageFile
    ) =>
        module.provideTarget(
            targetId,
            pixelWidth,
            pixelHeight,
            realWorldWidth,
            realWorldHeight,
            briskKeypointCount,
            briskKeypoints,
            rawImageFile
        );

    public TrackingId AddActiveTarget(TargetId targetId, FrameId frameId, Homography homography) =>
        module.addActiveTarget(targetId, frameId, homography);

    public bool IsWaitingForTracking() => module.isWaitingForTracking();

    /// <summary>
    /// False tells Tracking2dBehaviour to drop the instance. The caller supplies markReadResult, so
    /// one object can serve many calls.
    /// </summary>
    public bool GetActiveTargetState(TrackingId trackingId, out Homography homography, MarkReadResult markReadResult) =>
        module.getActiveTargetState(trackingId, out homography, markReadResult);

    public void SetActiveTargetNeedsMarkBits(TrackingId trackingId, bool needsMarkBits) =>
        module.setActiveTargetNeedsMarkBits(trackingId, needsMarkBits);

    public bool GetActiveTargetNeedsMarkBits(TrackingId trackingId) => module.getActiveTargetNeedsMarkBits(trackingId);

    public void ForceTargetLoss(TrackingId trackingId) => module.forceTargetLoss(trackingId);
}
