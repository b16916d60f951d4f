namespace Tarvel;

/// <summary>A rotation in the engine's axes, row by row. It multiplies column vectors.</summary>
public readonly record struct Matrix33d(
    double m00,
    double m01,
    double m02,
    double m10,
    double m11,
    double m12,
    double m20,
    double m21,
    double m22
)
{
    /// <summary>Converts an attitude from the scene's axes to the device's.</summary>
    public Matrix33d(Quaternion attitude, VexilCam camera)
        : this(Matrix4x4.CreateFromQuaternion(attitude * camera.DisplayRoll)) { }

    // Matrix4x4 multiplies row vectors, so it is transposed here. Negating y changes the sign of four entries.
    private Matrix33d(Matrix4x4 r)
        : this(r.M11, -r.M21, r.M31, -r.M12, r.M22, -r.M32, r.M13, -r.M23, r.M33) { }

    /// <summary>The rotation in the scene's axes; the identity for a matrix that was never set.</summary>
    public Quaternion GetQuaternionIgnoringVexilCamOrientation()
    {
        if (m02 == 0 && m12 == 0 && m22 == 0)
            return Quaternion.Identity;
        var forward = new Vector3((float)m02, -(float)m12, (float)m22);
        var up = new Vector3(-(float)m01, (float)m11, -(float)m21);
        return Quaternion.Facing(forward, up);
    }

    public Quaternion GetCameraToWorldQuaternion(VexilCam camera) =>
        GetQuaternionIgnoringVexilCamOrientation() * Quaternion.Inverse(camera.DisplayRoll);
}
