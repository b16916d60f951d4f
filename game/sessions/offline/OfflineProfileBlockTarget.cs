using Newtonsoft.Json.Linq;

/// <summary>
/// A component of the offline user that is filled from the cache. It needs an <see cref="OfflineProfileBlockTargetAttribute"/>.
/// </summary>
public interface OfflineProfileBlockTarget
{
    void ImportState(int version, JContainer? data);
}

/// <summary>Names the <see cref="OfflineProfileBlockSource"/> whose cached block a target imports.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OfflineProfileBlockTargetAttribute(Type offlineProfileBlockSource) : Attribute
{
    public Type offlineProfileBlockSource { get; } = offlineProfileBlockSource;
}
