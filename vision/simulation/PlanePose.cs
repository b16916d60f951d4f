namespace Tarvel.Vision;

/// <summary>Where a flat thing lies before the camera: x right, y down, z forward, in metres.</summary>
public readonly record struct PlanePose(Vector3 Centre, Quaternion Rotation)
{
    /// <summary>Angles are in degrees.</summary>
    /// <param name="roll">Clockwise, in its own plane.</param>
    /// <param name="tilt">Away from facing the camera squarely.</param>
    /// <param name="tiltAxis">The direction of the line that it tilts about; 0 is horizontal.</param>
    public static PlanePose At(Vector3 centre, float roll = 0, float tilt = 0, float tiltAxis = 0)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(tiltAxis));
        return new PlanePose(centre, Quaternion.About(new Vector3(cos, sin, 0), tilt) * Quaternion.About(Vector3.UnitZ, roll));
    }

    /// <summary>From the pixels of a picture on the plane to those of the frame.</summary>
    public Homography Project(Vector2 pictureSize, Vector2 sizeInMetres, CameraIntrinsics camera)
    {
        var metresPerPixel = sizeInMetres / pictureSize;
        var right = Vector3.Transform(Vector3.UnitX, Rotation) * metresPerPixel.X;
        var down = Vector3.Transform(Vector3.UnitY, Rotation) * metresPerPixel.Y;
        var origin = Centre - right * pictureSize.X / 2 - down * pictureSize.Y / 2;
        var (focalX, focalY, centreX, centreY) = camera;
        return new Homography(focalX, 0, centreX, 0, focalY, centreY, 0, 0, 1)
            * new Homography(right.X, down.X, origin.X, right.Y, down.Y, origin.Y, right.Z, down.Z, origin.Z);
    }
}
