/*
 * Keeps a dictionary from tracking id to copy, filled on an instance's first report and emptied on
 * its loss.
 */
namespace Tarvel;

/// <summary>Shows one copy of a template on each tracked instance of a target.</summary>
public sealed class Tracking2dTargetMulti : Tracking2dTarget
{
    private readonly Dictionary<TrackingId, SceneObject> trackedObjects = [];

    public required Template trackedObjectTemplate { get; init; }

    protected override void OnInstanceTracked(TrackingId trackingId, Vector3 position, Quaternion localRotation)
    {
        if (!trackedObjects.TryGetValue(trackingId, out var shown))
            trackedObjects[trackingId] = shown = trackedObjectTemplate.Instantiate(Object);
        shown.Placement.Position = position;
        shown.Placement.LocalRotation = localRotation;
    }

    protected override void OnInstanceLost(TrackingId trackingId)
    {
        // The base class passes on losses without comparing target names, so an id that has no
        // copy here is normal and is ignored.
        if (trackedObjects.Remove(trackingId, out var shown))
            shown.DestroyNow();
    }
}
