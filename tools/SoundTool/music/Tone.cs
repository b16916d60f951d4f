namespace Sounds;

/// <summary>
/// A note of a score. Beats count from the start of the piece. Notes of one bow stroke have the same
/// <see cref="Stroke"/>.
/// </summary>
public readonly record struct Tone(double Beat, double Beats, int Key, double Strength, double Stroke = 0)
{
    public double End => Beat + Beats;
}
