using Tarvel.Vision;

namespace Tarvel;

/// <summary>The calls of the recognition module. <see cref="IRecognition2d"/> says what each does.</summary>
public sealed class Recognition2d
{
    /// <summary>One copy of a target in a frame.</summary>
    /// <param name="numConsecutiveHomographyFailures">Searches in a row that could not place it; 0 while the homography is valid.</param>
    public readonly record struct ActiveInstance(
        TargetId targetId,
        float fineMatchesFraction,
        int numConsecutiveHomographyFailures,
        Homography homography
    )
    {
        public bool HasHomography => numConsecutiveHomographyFailures == 0;
    }

    private readonly IRecognition2d module = VisionLibrary.Current.Recognition2d;

    public TargetId ProvideTarget(
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        byte[] briskKeypoints,
        byte[]? briskDescriptors
    ) =>
        module.provideTarget(
            pixelWidth,
            pixelHeight,
            realWorldWidth,
            realWorldHeight,
            briskKeypointCount,
            briskKeypoints,
            briskDescriptors
        );

    public void LockResults() => module.lockResults();

    public FrameId GetResultsFrameId() => module.getResultsFrameId();

    public int CountInstancesInInput() => module.countInstancesInInput();

    public ActiveInstance GetInstanceInInput(int instanceIndex) => module.getInstanceInInput(instanceIndex);

    public int CountTargetMatchInformations() => module.countTargetMatchInformations();

    public TargetMatchInformation GetTargetMatchInformation(int targetMatchInformationIndex) =>
        module.getTargetMatchInformation(targetMatchInformationIndex);

    public void GetMarkReadResultForInstance(int instanceIndex, MarkReadResult markReadResult) =>
        module.getMarkReadResultForInstance(instanceIndex, markReadResult);

    public void ProvideTrackingIdForInstance(int instanceIndex, TrackingId trackingId) =>
        module.provideTrackingIdForInstance(instanceIndex, trackingId);

    public void UnlockResults() => module.unlockResults();

    public void NotifyAllTrackingIdsProvided() => module.notifyAllTrackingIdsProvided();

    public void NotifyTracking2dFinished() => module.notifyTracking2dFinished();
}
