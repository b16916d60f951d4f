namespace Tarvel.Vision;

/// <summary>Follows recognised targets from frame to frame.</summary>
public interface ITracking2d
{
    /// <param name="rawImageFile">A small JPEG of the target. If empty, the target's look is taken from the frame it is found in.</param>
    void provideTarget(
        TargetId targetId,
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        ReadOnlySpan<byte> briskKeypoints,
        ReadOnlySpan<byte> rawImageFile
    );

    /// <summary>Starts to follow an instance from where it lay in a frame, which may be an older one.</summary>
    /// <returns><see cref="TrackingId.None"/> for an instance that is tracked already, or one too many.</returns>
    TrackingId addActiveTarget(TargetId targetId, FrameId frameId, in Homography homography);

    /// <summary>True while work on the latest frame is pending.</summary>
    bool isWaitingForTracking();

    /// <summary>False once the instance is lost.</summary>
    bool getActiveTargetState(TrackingId trackingId, out Homography homography, MarkReadResult markReadResult);

    /// <summary>True at first. While it is false, the instance's mark reads are empty.</summary>
    void setActiveTargetNeedsMarkBits(TrackingId trackingId, bool needsMarkBits);

    /// <summary>False for an id that is not tracked.</summary>
    bool getActiveTargetNeedsMarkBits(TrackingId trackingId);

    void forceTargetLoss(TrackingId trackingId);
}
