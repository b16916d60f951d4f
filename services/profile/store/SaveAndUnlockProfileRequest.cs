using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The blocks of one profile to save or unlock, by name. A profile field is null unless it has changed.</summary>
public sealed class SaveAndUnlockProfileRequest(
    ProfileId profileId,
    string? writeKey = null,
    string? parentId = null,
    string? externalId = null,
    string? buildVersion = null
) : Dictionary<string, SaveAndUnlockBlockRequest>
{
    public readonly ProfileId profileId = profileId;

    /// <summary>The key of the profile lock, which is needed to change the profile fields.</summary>
    public readonly string? writeKey = writeKey;
    public readonly string? parentId = parentId;
    public readonly string? externalId = externalId;
    public readonly string? buildVersion = buildVersion;

    /// <summary>Set with the answer if the backend has taken the locks back. Repeating the save cannot succeed.</summary>
    public bool HasLostLocks { get; internal set; }

    public bool HasProfileFields => parentId is not null || externalId is not null || buildVersion is not null;

    /// <summary>False for a request that only unlocks.</summary>
    public bool WritesAnything => HasProfileFields || Values.Any(block => block.save);

    public string GetBlockLockId(SaveAndUnlockBlockRequest blockRequest) => profileId.BlockKey(blockRequest.blockId);

    public JObject ToJSON()
    {
        var json = new JObject { ["profileType"] = profileId.group, ["profileId"] = profileId.entryId };
        AddIfPresent("writeKey", writeKey);
        AddIfPresent("parentId", parentId);
        AddIfPresent("externalId", externalId);
        AddIfPresent("buildVersion", buildVersion);
        json["blocks"] = new JArray(Values.Select(block => block.ToJSON()));
        return json;

        void AddIfPresent(string name, string? value)
        {
            if (value is not null)
                json[name] = value;
        }
    }
}
