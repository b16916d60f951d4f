namespace Sounds;

/// <summary>One mode of vibration: its frequency, its time to decay by 60 dB, and its gain.</summary>
public readonly record struct Mode(double Hertz, double Seconds, double Gain)
{
    /// <summary>The decay factor per sample.</summary>
    internal double Fall => Math.Exp(-6.9078 / (Seconds * Wave.Rate));
}
