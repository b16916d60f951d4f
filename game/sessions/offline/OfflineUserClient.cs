using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>What the client remembers of the user while it has no server.</summary>
[OfflineProfileBlockTarget(typeof(OnlineUserClient))]
public sealed class OfflineUserClient : Component, OfflineProfileBlockTarget
{
    public DisplayName? displayName;

    public void ImportState(int version, JContainer? data) => displayName = DisplayName.FromJsonObject(data as JObject);
}
