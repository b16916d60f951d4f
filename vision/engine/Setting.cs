namespace Tarvel.Vision;

/// <summary>One setting of a module. The main thread writes it, and any thread may read it.</summary>
internal sealed class Setting(string name, VexilV.ConfigurationType type, float defaultValue)
{
    public VexilV.ConfigurationKey Key { get; } = new(name, type, defaultValue);

    public double Value { private get; set; } = defaultValue;

    public bool AsBool => Value != 0;

    public int AsInt => (int)Value;

    public float AsFloat => (float)Value;

    public static Setting Bool(string name, bool defaultValue) => new(name, VexilV.ConfigurationType.Bool, defaultValue ? 1 : 0);

    public static Setting Int(string name, int defaultValue) => new(name, VexilV.ConfigurationType.Int, defaultValue);

    public static Setting Float(string name, float defaultValue) => new(name, VexilV.ConfigurationType.Float, defaultValue);

    public void Reset() => Value = Key.defaultValue;
}
