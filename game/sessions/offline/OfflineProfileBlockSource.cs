using System.Reflection;
using Newtonsoft.Json.Linq;

/// <summary>A client half whose state is cached on the device. It needs an <see cref="OfflineProfileBlockSourceAttribute"/>.</summary>
public interface OfflineProfileBlockSource
{
    event Action OnOfflineDataChanged;

    /// <summary>Returns what to cache, or null if there is nothing.</summary>
    JContainer? ExportState();
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class OfflineProfileBlockSourceAttribute(string blockName, int version) : Attribute
{
    public string blockName { get; } = blockName;

    public int version { get; } = version;
}

/// <summary>Reads <see cref="OfflineProfileBlockSourceAttribute"/>. A type without one has no name and the version -1.</summary>
public static class OfflineProfileBlockSourceExt
{
    public static string? BlockName(this OfflineProfileBlockSource source) => BlockName(source.GetType());

    public static string? BlockName(Type sourceType) => sourceType.GetCustomAttribute<OfflineProfileBlockSourceAttribute>()?.blockName;

    public static int BlockVersion(this OfflineProfileBlockSource source) => BlockVersion(source.GetType());

    public static int BlockVersion(Type sourceType) => sourceType.GetCustomAttribute<OfflineProfileBlockSourceAttribute>()?.version ?? -1;
}
