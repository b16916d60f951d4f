namespace Tarvel.Vision;

/// <summary>A pinhole camera at a pose: converts between world points and pixels.</summary>
internal readonly record struct View(CameraPose Pose, CameraIntrinsics Camera)
{
    private const float MinDepth = 1e-4f;

    private Vector2 Focal => new(Camera.cameraXPixelsPerUnitZ, Camera.cameraYPixelsPerUnitZ);

    private Vector2 Centre => new(Camera.cameraCentreXPixels, Camera.cameraCentreYPixels);

    /// <summary>The angle between two directions in degrees.</summary>
    public static float AngleBetween(Vector3 first, Vector3 second) =>
        float.RadiansToDegrees(MathF.Atan2(Vector3.Cross(first, second).Length(), Vector3.Dot(first, second)));

    /// <summary>The point half-way between two pixels' rays where they are closest. Not finite if they are parallel.</summary>
    public static Vector3 Triangulate(in View first, Vector2 firstPixel, in View second, Vector2 secondPixel)
    {
        var firstRay = first.RayThrough(firstPixel);
        var secondRay = second.RayThrough(secondPixel);
        var baseline = second.Pose.Position - first.Pose.Position;
        var across = Vector3.Cross(firstRay, secondRay);
        var alongFirst = Vector3.Dot(Vector3.Cross(baseline, secondRay), across) / across.LengthSquared();
        var alongSecond = Vector3.Dot(Vector3.Cross(baseline, firstRay), across) / across.LengthSquared();
        return (first.Pose.Position + firstRay * alongFirst + second.Pose.Position + secondRay * alongSecond) / 2;
    }

    /// <summary>Not a number for a point behind the camera, so that every comparison with it fails.</summary>
    public Vector2 Project(Vector3 point) => ToPixel(Pose.ToCamera(point));

    /// <summary>How far from a pixel a point appears. Infinite for a point behind the camera.</summary>
    public float ErrorOf(Vector3 point, Vector2 pixel)
    {
        var error = Vector2.Distance(Project(point), pixel);
        return float.IsNaN(error) ? float.PositiveInfinity : error;
    }

    /// <summary>A pixel's place on the plane one unit before the camera.</summary>
    public Vector2 Normalise(Vector2 pixel) => (pixel - Centre) / Focal;

    /// <summary>A direction in the world; not of unit length.</summary>
    public Vector3 RayThrough(Vector2 pixel) => Pose.DirectionToWorld(new Vector3(Normalise(pixel), 1));

    /// <summary>
    /// The reprojection error and its derivatives, weighted so that large errors count less (Huber). False behind the camera.
    /// </summary>
    /// <param name="byPose">Two rows of six: x and y by the step of <see cref="CameraPose.Moved"/>.</param>
    /// <param name="byPoint">Two rows of three: x and y by the point's position.</param>
    public bool TryLinearise(Vector3 point, Vector2 pixel, Span<double> byPose, Span<double> byPoint, out Vector2 residual)
    {
        var local = Pose.ToCamera(point);
        residual = pixel - ToPixel(local);
        var error = residual.Length();
        if (!float.IsFinite(error))
            return false;

        var weight = MathF.Sqrt(LeastSquares.HuberWeight(error));
        residual *= weight;
        var scale = Focal * (weight / local.Z);
        for (var row = 0; row < 2; row++)
        {
            var gradient = row == 0 ? new Vector3(1, 0, -local.X / local.Z) * scale.X : new Vector3(0, 1, -local.Y / local.Z) * scale.Y;
            Store(-gradient, byPose, 6 * row);
            Store(Vector3.Cross(gradient, local), byPose, 6 * row + 3);
            Store(Pose.DirectionToWorld(gradient), byPoint, 3 * row);
        }
        return true;
    }

    private static void Store(Vector3 vector, Span<double> into, int offset)
    {
        into[offset] = vector.X;
        into[offset + 1] = vector.Y;
        into[offset + 2] = vector.Z;
    }

    private Vector2 ToPixel(Vector3 local) => local.Z > MinDepth ? new Vector2(local.X, local.Y) / local.Z * Focal + Centre : Vector2.NaN;
}
