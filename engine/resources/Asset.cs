using Newtonsoft.Json;

namespace Engine;

/// <summary>
/// The base of data loaded from the content folder. An asset is immutable, so any thread may read it. Each has one instance, so
/// assets can be compared by reference.
/// </summary>
public abstract class Asset
{
    [JsonProperty]
    public string Name { get; protected internal set; } = "";

    /// <summary>Called once after the asset's members were read. Override it to build lookup tables.</summary>
    protected internal virtual void OnLoaded() { }

    public override string ToString() => Name;
}
