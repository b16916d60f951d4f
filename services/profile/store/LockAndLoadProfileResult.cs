using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One loaded profile with its blocks by name.</summary>
public sealed class LockAndLoadProfileResult(
    ProfileId profileId,
    string? parentId,
    string? externalId,
    DisplayName? displayName,
    string? puid,
    string? buildVersion
) : Dictionary<string, LockAndLoadBlockResult>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(LockAndLoadProfileResult));

    public readonly ProfileId profileId = profileId;

    /// <summary>The entry id of the parent profile.</summary>
    public readonly string? parentId = parentId;
    public readonly string? externalId = externalId;
    public readonly string? puid = puid;

    /// <summary>The newest server build that has loaded the profile.</summary>
    public readonly string? buildVersion = buildVersion;
    public DisplayName? displayName = displayName;
    public DisplayNameExternalSource displayNameExternalSource;

    /// <summary>Reads a profile of a "lockAndLoadProfiles" reply, in which block data is a JSON string.</summary>
    public LockAndLoadProfileResult(ProfileId profileId, JObject json)
        : this(
            profileId,
            (string?)json["parentId"],
            (string?)json["externalId"],
            displayName: null,
            (string?)json["puid"],
            (string?)json["buildVersion"]
        )
    {
        if ((string?)json["displayNameBase"] is { } baseName)
        {
            displayName = new DisplayName(baseName, (int?)json["displayNameSeq"] ?? 0);
            displayNameExternalSource = (DisplayNameExternalSource)((int?)json["displayNameExternalSource"] ?? 0);
        }

        foreach (var (blockId, block) in (JObject)json["blocks"]!)
        {
            var envelope = block!["blockData"] is { Type: not JTokenType.Null } present ? (JObject)present : null;
            var version = (int?)envelope?["version"] ?? 0;
            var data = (string?)envelope?["data"];
            Add(
                blockId,
                new LockAndLoadBlockResult(blockId, (string?)block["obtainLockResult"], (string?)block["writeKey"], version, data)
            );
        }
    }

    /// <summary>Arranges profiles as a <see cref="LockAndLoadCallback"/> receives them.</summary>
    public static Dictionary<string, Dictionary<ProfileId, LockAndLoadProfileResult>> GroupByType(
        List<LockAndLoadProfileResult> profiles
    ) =>
        profiles
            .GroupBy(profile => profile.profileId.group!)
            .ToDictionary(type => type.Key, type => type.ToDictionary(profile => profile.profileId));

    /// <summary>A request that unlocks all blocks of this result without saving.</summary>
    public SaveAndUnlockProfileRequest CreateUnlockRequest()
    {
        var request = new SaveAndUnlockProfileRequest(profileId);
        foreach (var block in Values)
        {
            logger.Log($"Auto-unlocking block {profileId}.{block.blockId}");
            request.Add(block.blockId, SaveAndUnlockBlockRequest.UnlockOnly(block.blockId, block.writeKey));
        }
        return request;
    }
}
