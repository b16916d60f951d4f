namespace Sounds;

/// <summary>One way in which a thing swings: how fast, how long until it has fallen by 60 dB, how much of it is heard.</summary>
public readonly record struct Mode(double Hertz, double Seconds, double Gain)
{
    /// <summary>What is left of the swing after one sample.</summary>
    internal double Fall => Math.Exp(-6.9078 / (Seconds * Wave.Rate));
}
