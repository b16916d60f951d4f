namespace Tarvel;

/// <summary>Places scene content on the tracked instances of one target.</summary>
public abstract class Tracking2dTarget : Component
{
    private Tracking2dBehaviour? tracking;

    /// <summary>For authors only: the target is chosen by <see cref="targetName"/> alone.</summary>
    public string targetSetName { get; set; } = "";

    public string targetName { get; set; } = "";

    protected abstract void OnInstanceTracked(TrackingId trackingId, Vector3 position, Quaternion localRotation);

    protected abstract void OnInstanceLost(TrackingId trackingId);

    protected void SetChildrenActive(bool isActive)
    {
        foreach (var child in Object.Children.ToArray())
            child.IsActive = isActive;
    }

    protected override void OnStarted()
    {
        SetChildrenActive(false);
        tracking = Tracking2dBehaviour.Instance;
        tracking.OnTargetTracked += OnTargetTracked;
        tracking.OnTargetLost += OnTargetLost;
    }

    protected override void OnDestroyed()
    {
        tracking?.OnTargetTracked -= OnTargetTracked;
        tracking?.OnTargetLost -= OnTargetLost;
    }

    private void OnTargetTracked(TrackingId trackingId, Target2d target, Homography homography)
    {
        if (target.Name != targetName)
            return;
        // Asked for each time, because the camera behaviour makes a new one whenever it starts.
        var vexilCam = CameraBehaviour.Instance.VexilCam!;
        homography.EstimatePose(target, vexilCam, out var centreOfImage, out _, out var downAlongImage, out var intoImage);
        OnInstanceTracked(trackingId, centreOfImage, Quaternion.Facing(-intoImage, downAlongImage));
    }

    private void OnTargetLost(TrackingId trackingId, Target2d target) => OnInstanceLost(trackingId);
}
