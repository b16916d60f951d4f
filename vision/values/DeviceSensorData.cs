using System.Runtime.InteropServices;

namespace Tarvel;

public enum SensorState
{
    UNAVAILABLE = 0,
    AVAILABLE_PENDING = 1,
    AVAILABLE_READY = 2,
}

/// <summary>The motion of the device at the moment of a frame. The layout is fixed at 128 bytes.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct DeviceSensorData
{
    public SensorState gyroStatus;
    public SensorState accelerometerStatus;
    public Matrix33d deviceOrientation;

    /// <summary>In metres per second squared, without gravity.</summary>
    public Vector3dDeviceSpace deviceLinearAcceleration;
    public Vector3dDeviceSpace deviceAngularSpeed;

    public readonly Vector3 GetCameraFacing(VexilCam camera) =>
        Vector3.Transform(Vector3.UnitZ, deviceOrientation.GetCameraToWorldQuaternion(camera));

    public readonly Vector3 GetCameraUp(VexilCam camera) =>
        Vector3.Transform(Vector3.UnitY, deviceOrientation.GetCameraToWorldQuaternion(camera));

    public readonly Vector3d getDeviceAccelerationInWorld()
    {
        var acceleration = deviceLinearAcceleration.GetVector3IgnoringVexilCamOrientation();
        return new Vector3d(Vector3.Transform(acceleration, deviceOrientation.GetQuaternionIgnoringVexilCamOrientation()));
    }
}
