namespace Sounds;

/// <summary>A tone of a score. Beats count from the start of the piece; tones of one stroke of a bow share the beat at which it starts.</summary>
public readonly record struct Tone(double Beat, double Beats, int Key, double Strength, double Stroke = 0)
{
    public double End => Beat + Beats;
}
