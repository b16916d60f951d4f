using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Asks to save one block, to unlock it, or both.</summary>
/// <param name="blockData">The JSON text of the data, or null if nothing is saved.</param>
public sealed record SaveAndUnlockBlockRequest(
    string blockId,
    string? writeKey,
    int blockVersion,
    string? blockData,
    bool unlock,
    bool save
)
{
    public SaveAndUnlockBlockRequest(Type blockType, string? writeKey, int blockVersion, string? blockData, bool unlock, bool save)
        : this(Profile.BlockName(blockType)!, writeKey, blockVersion, blockData, unlock, save) { }

    public static SaveAndUnlockBlockRequest UnlockOnly(string blockId, string? writeKey) =>
        new(blockId, writeKey, blockVersion: 0, blockData: null, unlock: true, save: false);

    /// <summary>The data is embedded as JSON, not as a string.</summary>
    public JObject ToJSON()
    {
        var json = new JObject
        {
            ["blockId"] = blockId,
            ["writeKey"] = writeKey,
            ["unlock"] = unlock,
            ["save"] = save,
        };
        if (blockData is not null)
            json["blockData"] = new JObject { ["version"] = blockVersion, ["data"] = new JRaw(blockData) };
        return json;
    }

    /// <summary>Leaves out the write key, because the text may be logged.</summary>
    public override string ToString() => $"{blockId} v{blockVersion} save: {save} unlock: {unlock}";
}
