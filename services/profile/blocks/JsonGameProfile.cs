using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>A profile that this server has locked and loaded. It tracks what has changed, and does no input or output itself.</summary>
public sealed class JsonGameProfile
{
    private readonly JsonGameProfileField<ProfileId> parentProfileId;
    private readonly JsonGameProfileField<string?> externalId;
    private readonly JsonGameProfileField<string?> latestLoadedBuildVersion;
    private readonly Dictionary<string, JsonGameBlock> saveBlocks = [];

    private JsonGameProfile(ProfileId parentProfileId, string? externalId, string? buildVersion)
    {
        this.parentProfileId = new(parentProfileId);
        this.externalId = new(externalId);
        latestLoadedBuildVersion = new(buildVersion);
    }

    public ProfileId ProfileId { get; init; }

    /// <summary>The key of the lock on the whole profile. Never log it.</summary>
    public string? WriteLockKey { get; set; }

    public DisplayName? DisplayName { get; set; }

    public string? Puid { get; set; }

    public ProfileId ParentProfileId
    {
        get => parentProfileId.Key;
        set => parentProfileId.Key = value;
    }

    public string? ExternalId
    {
        get => externalId.Key;
        set => externalId.Key = value;
    }

    /// <summary>The newest server build that has loaded this profile.</summary>
    public string? LatestLoadedBuildVersion
    {
        get => latestLoadedBuildVersion.Key;
        set => latestLoadedBuildVersion.Key = value;
    }

    public bool ParentProfileIdIsDirty
    {
        get => parentProfileId.IsDirty;
        set => parentProfileId.IsDirty = value;
    }

    public bool ExternalIdIsDirty
    {
        get => externalId.IsDirty;
        set => externalId.IsDirty = value;
    }

    public bool LatestLoadedBuildVersionIsDirty
    {
        get => latestLoadedBuildVersion.IsDirty;
        set => latestLoadedBuildVersion.IsDirty = value;
    }

    public bool IsNonBlockDataDirty => ParentProfileIdIsDirty || ExternalIdIsDirty || LatestLoadedBuildVersionIsDirty;

    public bool IsDirty => IsNonBlockDataDirty || saveBlocks.Values.Any(block => block.IsDirty);

    public IEnumerable<JsonGameBlock> SaveBlocks => saveBlocks.Values;

    public static JsonGameProfile CreateGameProfile(
        ProfileId profileId,
        ProfileId parentProfileId,
        string? externalId,
        DisplayName? displayName,
        string? writeLockKey,
        string? puid,
        string? buildVersion,
        IEnumerable<JsonGameBlock> profileBlocks
    )
    {
        var profile = new JsonGameProfile(parentProfileId, externalId, buildVersion)
        {
            ProfileId = profileId,
            DisplayName = displayName,
            WriteLockKey = writeLockKey,
            Puid = puid,
        };
        foreach (var block in profileBlocks)
            profile.saveBlocks.Add(block.BlockId, block);
        return profile;
    }

    /// <summary>Clears the dirty flags of all fields and blocks.</summary>
    public void MarkClean()
    {
        ParentProfileIdIsDirty = false;
        ExternalIdIsDirty = false;
        LatestLoadedBuildVersionIsDirty = false;
        foreach (var block in saveBlocks.Values)
            block.IsDirty = false;
    }

    public bool TryGetSaveBlock(string blockId, [NotNullWhen(true)] out JsonGameBlock? saveBlock) =>
        saveBlocks.TryGetValue(blockId, out saveBlock);

    /// <summary>The JSON text of a block, or null if there is no such block or it has no data.</summary>
    public string? GetSaveBlockData(string blockId) => saveBlocks.GetValueOrDefault(blockId)?.BlockData;
}
