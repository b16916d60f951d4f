namespace Tarvel.Vision;

public interface IHomographyUtils
{
    /// <summary>The pose in the engine's axes (x right, y down, z forward), with the centre in in-game units. Keeps no state.</summary>
    TargetPose estimatePose(
        in Homography homography,
        int targetPixelWidth,
        int targetPixelHeight,
        float targetInGameWidth,
        float targetInGameHeight,
        CameraIntrinsics camera
    );
}
