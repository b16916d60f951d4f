namespace Tarvel;

/// <summary>Engine settings by name, for those that a module behaviour has no property for.</summary>
public sealed class VexilVModuleConfiguration
{
    public readonly record struct Bool(string name, bool value);

    public readonly record struct Int(string name, int value);

    public readonly record struct Float(string name, float value);

    public Bool[] bools { get; init; } = [];

    public Int[] ints { get; init; } = [];

    public Float[] floats { get; init; } = [];

    /// <summary>Writes every setting into the engine. One that the engine rejects is logged, and the others are still set.</summary>
    public void Apply(ModuleBehaviour moduleBehaviour)
    {
        var module = moduleBehaviour.ModuleType;
        var engine = moduleBehaviour.VexilVBehaviour!.VexilV!;
        foreach (var (name, value) in bools)
            WarnIfRejected(engine.TrySetConfiguration(module, name, value), name, value);
        foreach (var (name, value) in ints)
            WarnIfRejected(engine.TrySetConfiguration(module, name, value), name, value);
        foreach (var (name, value) in floats)
            WarnIfRejected(engine.TrySetConfiguration(module, name, value), name, value);

        void WarnIfRejected(bool isAccepted, string name, object value)
        {
            if (!isAccepted)
                moduleBehaviour.World.Log.Write(LogType.Warning, $"Unsupported config: {name} = {value}", moduleBehaviour);
        }
    }
}
