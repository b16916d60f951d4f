namespace Tarvel;

/// <summary>A vector in the device's own frame: the engine's axes, whichever way the display is turned.</summary>
public readonly record struct Vector3dDeviceSpace(double v0, double v1, double v2)
{
    public Vector3dDeviceSpace(Vector3 inScene, VexilCam camera)
        : this(new Vector3d(Vector3.Transform(inScene, camera.DisplayRoll))) { }

    private Vector3dDeviceSpace(Vector3d vector)
        : this(vector.v0, vector.v1, vector.v2) { }

    public Vector3 GetVector3(VexilCam vexilCam) =>
        Vector3.Transform(GetVector3IgnoringVexilCamOrientation(), Quaternion.Inverse(vexilCam.DisplayRoll));

    public Vector3 GetVector3IgnoringVexilCamOrientation() => new Vector3d(v0, v1, v2).GetVector3();

    public override string ToString() => new Vector3d(v0, v1, v2).ToString();
}
