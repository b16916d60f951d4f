namespace Tarvel.Vision;

/// <summary>Where a camera stands and how it is turned. Its own axes are x right, y down and z forward.</summary>
/// <param name="Rotation">From the camera's axes to the world's.</param>
public readonly record struct CameraPose(Vector3 Position, Quaternion Rotation)
{
    public static CameraPose Identity => new(Vector3.Zero, Quaternion.Identity);

    /// <summary>An upright camera in a world whose y points down.</summary>
    public static CameraPose LookingAt(Vector3 position, Vector3 target) => new(position, Quaternion.Facing(target - position));

    public Vector3 ToCamera(Vector3 inWorld) => Vector3.Transform(inWorld - Position, Quaternion.Conjugate(Rotation));

    public Vector3 DirectionToWorld(Vector3 inCamera) => Vector3.Transform(inCamera, Rotation);

    /// <summary>The angle of the rotation between the two poses, in degrees.</summary>
    public float AngleTo(CameraPose other)
    {
        var difference = Quaternion.Conjugate(Rotation) * other.Rotation;
        var sine = new Vector3(difference.X, difference.Y, difference.Z).Length();
        return float.RadiansToDegrees(2 * MathF.Asin(Math.Min(1, sine)));
    }

    /// <summary>From OpenCV's form: a 3x3 rotation and a translation that take world points into the camera's axes.</summary>
    internal static CameraPose FromWorldToCamera(ReadOnlySpan<double> rotation, ReadOnlySpan<double> translation)
    {
        // Matrix4x4 multiplies row vectors, so the same entries give the inverse rotation.
        var matrix = Matrix4x4.Identity;
        for (var i = 0; i < rotation.Length; i++)
            matrix[i / 3, i % 3] = (float)rotation[i];
        var toWorld = Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(matrix));
        var offset = new Vector3((float)translation[0], (float)translation[1], (float)translation[2]);
        return new CameraPose(-Vector3.Transform(offset, toWorld), toWorld);
    }

    /// <summary>Applies an optimiser's step: a translation, then a small rotation vector, both in the camera's axes.</summary>
    internal CameraPose Moved(ReadOnlySpan<double> step)
    {
        var translation = new Vector3((float)step[0], (float)step[1], (float)step[2]);
        var turn = new Quaternion((float)step[3] / 2, (float)step[4] / 2, (float)step[5] / 2, 1);
        return new CameraPose(Position + DirectionToWorld(translation), Quaternion.Normalize(Rotation * turn));
    }
}
