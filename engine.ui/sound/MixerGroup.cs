namespace Engine.UI;

/// <summary>A volume shared by several audio sources, such as all effects.</summary>
public sealed class MixerGroup
{
    private const float Silence = -80;

    internal MixerGroup() { }

    public float Decibels
    {
        get;
        set
        {
            if (!float.IsFinite(value) || value == field)
                return;
            field = value;
            Gain = value <= Silence ? 0 : MathF.Pow(10, value / 20);
        }
    }

    internal float Gain { get; private set; } = 1;
}
