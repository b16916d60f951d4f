namespace Tarvel;

/// <summary>Moves its own object onto the instance of a target that was reported last, and hides its children without one.</summary>
public sealed class Tracking2dTargetSingle : Tracking2dTarget
{
    private TrackingId followed = TrackingId.None;

    protected override void OnInstanceTracked(TrackingId trackingId, Vector3 position, Quaternion localRotation)
    {
        if (trackingId != followed)
        {
            followed = trackingId;
            SetChildrenActive(true);
        }
        Placement.Position = position;
        Placement.LocalRotation = localRotation;
    }

    protected override void OnInstanceLost(TrackingId trackingId)
    {
        if (trackingId == followed)
            SetChildrenActive(false);
    }
}
