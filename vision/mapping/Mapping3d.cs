using Tarvel.Vision;

namespace Tarvel;

/// <summary>The calls of the mapping module. <see cref="IMapping3d"/> says what each does. The debug reads use the scene's axes.</summary>
public sealed class Mapping3d
{
    private readonly IMapping3d module = VisionLibrary.Current.Mapping3d;
    private readonly Map map = new();

    public Map getMap() => map;

    /// <inheritdoc cref="IMapping3d.loadBagOfWordsVocabulary"/>
    public void LoadBagOfWordsVocabulary(byte[] precomputedVocabulary) => module.loadBagOfWordsVocabulary(precomputedVocabulary);

    public bool IsBagOfWordsVocabularyLoaded() => module.isBagOfWordsVocabularyLoaded();

    public bool GetCurrentCameraPose(
        out Vector3d cameraPosition,
        out Matrix33d cameraToWorldRotation,
        out CameraIntrinsics cameraIntrinsics
    ) => module.getCurrentCameraPose(out cameraPosition, out cameraToWorldRotation, out cameraIntrinsics);

    public TrackingStatus GetTrackingStatus() =>
        new(
            module.trackingthread_getFirstInitialisationFrameId(),
            module.trackingthread_getFirstInitialisationOldestFrameId(),
            module.trackingthread_getLastInitialisationFrameId(),
            module.trackingthread_getFlowPointCount(),
            module.trackingthread_get3dFlowPointCount(),
            module.trackingthread_getFlowPointAverageParallax(),
            module.trackingthread_getFlowPointAverageAge(),
            module.getMappingThreadQueueSize(),
            module.getMappingThreadRecentAverageThreadRunDuration(),
            module.getTrackedMapPointCount(),
            module.getLastAttemptedGlobalRelocalisationFrame(),
            module.getLastSuccessfulGlobalRelocalisationFrame()
        );

    public MapStatus GetMapStatus() => map.GetMapStatus();

    /// <summary>The map points that the tracker uses now, in ascending order.</summary>
    /// <param name="mapPointIds">May be null. It is replaced if it is too short.</param>
    public void GetTrackedMapPointIds(ref MapPointId[]? mapPointIds, out int numMapPointIdsOut)
    {
        while ((numMapPointIdsOut = module.getTrackedMapPointIdsIfArrayBigEnough(mapPointIds)) > (mapPointIds?.Length ?? 0))
            Map.Reserve(ref mapPointIds, numMapPointIdsOut);
    }

    public int DebugGetHistoricFrameCount() => module.trackingthread_getNumHistoricFrames();

    public bool DebugGetHistoricCameraPose(
        int historicFrameIndex,
        out Vector3 positionOut,
        out Quaternion rotationOut,
        out int numFlowPointsSeenOut,
        out int frameIdOut
    )
    {
        var hasPose = module.trackingthread_getHistoricCameraPosition(
            historicFrameIndex,
            out var position,
            out var rotation,
            out numFlowPointsSeenOut,
            out frameIdOut
        );
        (positionOut, rotationOut) = ToScene(hasPose, position, rotation);
        return hasPose;
    }

    public bool DebugGetCurrentCameraPose(out Vector3 positionOut, out Quaternion rotationOut)
    {
        var hasPose = module.trackingthread_getCurrentCameraPosition(out var position, out var rotation);
        (positionOut, rotationOut) = ToScene(hasPose, position, rotation);
        return hasPose;
    }

    public int DebugGetFlowPointCount() => module.trackingthread_getFlowPointCount();

    public void DebugGetFlowPoint(
        int flowPointIndex,
        out Vector2 screenPosOut,
        out float opticalErrorOut,
        out FlowPointState stateOut,
        out float initOutlierRatioOut,
        out Vector3 worldPosOut
    )
    {
        module.trackingthread_getFlowPoint(
            flowPointIndex,
            out screenPosOut,
            out opticalErrorOut,
            out stateOut,
            out initOutlierRatioOut,
            out var position
        );
        worldPosOut = position.GetVector3();
    }

    public bool DebugGetHistoricFlowPointPosition(int historicFrameIndex, int flowPointIndex, out Vector2 screenPosOut) =>
        module.trackingthread_getHistoricFlowPointPosition(historicFrameIndex, flowPointIndex, out screenPosOut);

    private static (Vector3, Quaternion) ToScene(bool hasPose, Vector3d position, Matrix33d rotation) =>
        hasPose ? (position.GetVector3(), rotation.GetQuaternionIgnoringVexilCamOrientation()) : (Vector3.Zero, Quaternion.Identity);
}
