using Newtonsoft.Json;

namespace Engine;

/// <summary>
/// Something that authors wrote. It never changes once it is loaded, so every thread may read it, and there is one
/// instance of each: two references to one asset are equal.
/// </summary>
public abstract class Asset
{
    [JsonProperty]
    public string Name { get; protected internal set; } = "";

    /// <summary>Once, when its members are there: the place to derive look-up tables.</summary>
    protected internal virtual void OnLoaded() { }

    public override string ToString() => Name;
}
