using System.Numerics;

namespace Engine.UI;

/// <summary>The device's gyroscope and accelerometer, in the platform's axes. A desktop has neither; a test sets the values.</summary>
public sealed class MotionSensors
{
    public bool HasGyroscope { get; set; }

    public bool HasAccelerometer { get; set; }

    /// <summary>The gyroscope reports only while this is set.</summary>
    public bool IsGyroscopeEnabled { get; set; }

    /// <summary>All zero until the gyroscope's first reading.</summary>
    public Quaternion Attitude { get; set; }

    /// <summary>In multiples of gravity, without gravity itself.</summary>
    public Vector3 UserAcceleration { get; set; }

    /// <summary>In radians per second, with the sensor's bias removed.</summary>
    public Vector3 RotationRate { get; set; }
}
