using Tarvel.Vision;

namespace Tarvel;

public static class HomographyUtils
{
    /// <summary>A target's pose in the engine's axes, without the display roll. The engine need not be created.</summary>
    public static TargetPose EstimatePose(
        in Homography homography,
        int targetPixelWidth,
        int targetPixelHeight,
        float targetInGameWidth,
        float targetInGameHeight,
        CameraIntrinsics camera
    ) =>
        VisionLibrary.Current.HomographyUtils.estimatePose(
            homography,
            targetPixelWidth,
            targetPixelHeight,
            targetInGameWidth,
            targetInGameHeight,
            camera
        );
}
