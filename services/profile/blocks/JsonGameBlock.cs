using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One block of a loaded profile. Data of an older version is upgraded when the block is constructed.</summary>
public sealed class JsonGameBlock
{
    private static readonly Logger logger = Logging.GetLogger(typeof(JsonGameProfile));

    private readonly string? loadedBlockData;

    public JsonGameBlock(string blockId, int blockVersion, string? blockData, string? writeKey)
    {
        BlockId = blockId;
        BlockVersion = blockVersion;
        WriteKey = writeKey;
        loadedBlockData = blockData;
        if (!string.IsNullOrEmpty(writeKey))
            logger.Log($"Received a write key for block {blockId}");

        IsFromNewerBuild = blockData is not null && blockVersion > Profile.BlockVersion(Profile.BlockType(blockId));
        UpdateBlockObjectToSave(blockVersion, blockData);
    }

    public string BlockId { get; }

    /// <summary>The version of <see cref="BlockData"/>.</summary>
    public int BlockVersion { get; private set; }

    /// <summary>The JSON text to save, or null while the block has no data that this build can read.</summary>
    public string? BlockData { get; private set; }

    /// <summary>The key of the block's lock, or null if this server does not hold it. Never log it.</summary>
    public string? WriteKey { get; set; }

    public bool IsDirty { get; set; }

    /// <summary>The stored data has a version that this build does not know. Such a block is never written.</summary>
    public bool IsFromNewerBuild { get; }

    public bool MapsToType(Type type) => Profile.BlockName(type) == BlockId;

    /// <summary>Takes freshly exported data, and marks the block dirty if it has to be saved.</summary>
    public void UpdateBlockObjectToSave(int blockVersion, string? newBlockData)
    {
        if (IsFromNewerBuild)
            return;

        var type = Profile.BlockType(BlockId);
        var currentVersion = Profile.BlockVersion(type);
        if (newBlockData is null)
        {
            IsDirty = true;
            BlockVersion = currentVersion;
            return;
        }
        if (blockVersion > currentVersion)
            return;

        if (blockVersion < currentVersion)
        {
            logger.Log($"{BlockId} requires reversioning from v{blockVersion} to v{currentVersion}");
            newBlockData = Upgrade(type!, newBlockData, blockVersion);
            IsDirty = true;
        }

        // Comparing with the loaded data alone would miss a return to it after other data was saved.
        var equalsLoaded = newBlockData == loadedBlockData;
        var equalsPrevious = BlockData is null || newBlockData == BlockData;
        if (!equalsLoaded || !equalsPrevious)
            IsDirty = true;

        BlockVersion = currentVersion;
        BlockData = equalsLoaded ? loadedBlockData : newBlockData; // An unchanged block keeps one copy of its text.
    }

    private static string? Upgrade(Type type, string data, int fromVersion)
    {
        using var reader = new JsonTextReader(new StringReader(data)) { DateParseHandling = DateParseHandling.None };
        return Profile.UpVersionToLatest(type, (JContainer)JToken.ReadFrom(reader), fromVersion)?.ToString();
    }
}
