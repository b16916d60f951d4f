namespace Tarvel;

/// <summary>Turns a flat target's pose before the camera into the camera's pose in the target's own axes.</summary>
public readonly record struct CameraPositionCalculator(
    Vector3 imageOriginInCameraSpace,
    Vector3 imageXAxisInCameraSpace,
    Vector3 imageYAxisInCameraSpace,
    Vector3 imageZAxisInCameraSpace
)
{
    public Vector3 CameraPosition => -ToImage(imageOriginInCameraSpace);

    public Vector3 CameraRightVector => ToImage(Vector3.UnitX);

    public Vector3 CameraUpVector => ToImage(Vector3.UnitY);

    public Vector3 CameraForwardVector => ToImage(Vector3.UnitZ);

    public Quaternion CameraRotation => Quaternion.Facing(CameraForwardVector, CameraUpVector);

    public static CameraPositionCalculator From(Homography homography, Target2d target, VexilCam camera)
    {
        homography.EstimatePose(target, camera, out var centre, out var right, out var down, out var into);
        return new CameraPositionCalculator(centre, right, down, into);
    }

    private Vector3 ToImage(Vector3 inCamera) =>
        new(
            Vector3.Dot(inCamera, imageXAxisInCameraSpace),
            Vector3.Dot(inCamera, imageYAxisInCameraSpace),
            Vector3.Dot(inCamera, imageZAxisInCameraSpace)
        );
}
