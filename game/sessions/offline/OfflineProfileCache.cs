/*
 * Keeps blocks as JSON text in a document database on the device, with one database per client id.
 * A record is found by the hash of its block id alone, so saving and loading must hash in the same
 * way, and a hash must stay the same between runs.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>The blocks that one network client keeps on the device. Its operations throw if the database cannot be opened.</summary>
public sealed class OfflineProfileCache(int clientId)
{
    private const string TableName = "userProfile";

    private DocStoreTable<LocalProfileBlock> Table =>
        DocStoreProvider
            .Instance.GetOrCreateDatabase(
                $"offlineData{clientId}",
                static schema => schema.EnsureTable<LocalProfileBlock>(TableName, nameof(LocalProfileBlock.blockIdHash))
            )
            .Table<LocalProfileBlock>(TableName);

    /// <summary>Returns false if the block is missing or is not valid JSON.</summary>
    public bool TryLoadBlock(string blockId, out int blockVersion, out JContainer? blockData)
    {
        blockVersion = 0;
        blockData = null;
        if (Table.Get(StringHash.Of(blockId)) is not { } record)
            return false;
        try
        {
            // Parsed before the version is set, so that broken text leaves the out values at 0 and
            // null. Valid JSON that is no object or array gives null data, but still returns true.
            blockData = Json.ParseToken(record.blockData) as JContainer;
            blockVersion = record.blockVersion;
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>
    /// Null data becomes the text null, which TryLoadBlock reports as a block that exists but has
    /// no data.
    /// </summary>
    public void SaveBlock(string blockId, int blockVersion, JContainer? blockData) =>
        Table.Replace(
            new LocalProfileBlock
            {
                blockIdHash = StringHash.Of(blockId),
                blockVersion = blockVersion,
                blockData = blockData?.ToString(Formatting.None) ?? "null",
            }
        );

    private sealed class LocalProfileBlock
    {
        public int blockIdHash;
        public int blockVersion;
        public string blockData = "";
    }
}
