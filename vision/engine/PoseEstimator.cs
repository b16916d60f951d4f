using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Finds the rigid pose whose corners lie closest to those that a homography gives.</summary>
internal sealed class PoseEstimator : IHomographyUtils
{
    public TargetPose estimatePose(
        in Homography homography,
        int targetPixelWidth,
        int targetPixelHeight,
        float targetInGameWidth,
        float targetInGameHeight,
        CameraIntrinsics camera
    )
    {
        var outline = new Outline(homography, new Vector2(targetPixelWidth, targetPixelHeight));
        if (!outline.IsConvex || !OpenCv.TryLoad())
            return default;

        var x = targetInGameWidth / 2;
        var y = targetInGameHeight / 2;
        Point3f[] corners = [new(-x, -y, 0), new(x, -y, 0), new(x, y, 0), new(-x, y, 0)];
        var pixels = outline.Corners.Select(static corner => new Point2f(corner.X, corner.Y));
        double[,] cameraMatrix =
        {
            { camera.cameraXPixelsPerUnitZ, 0, camera.cameraCentreXPixels },
            { 0, camera.cameraYPixelsPerUnitZ, camera.cameraCentreYPixels },
            { 0, 0, 1 },
        };
        var rotationVector = new double[3];
        var centre = new double[3];
        Cv2.SolvePnP(corners, pixels, cameraMatrix, distCoeffs: new double[4], ref rotationVector, ref centre);
        Cv2.Rodrigues(rotationVector, out double[,] rotation, out _);
        return new TargetPose(new Vector3((float)centre[0], (float)centre[1], (float)centre[2]), Column(0), Column(1), Column(2));

        Vector3 Column(int i) => new((float)rotation[0, i], (float)rotation[1, i], (float)rotation[2, i]);
    }
}
