using System.Buffers;
using System.Text;
using System.Text.Json;

namespace Tarvel.Infrastructure;

/// <summary>The JSON document in which <see cref="DocStoreProfileService"/> keeps the blocks of one profile.</summary>
/// <remarks>
/// Block data stays the exact text that was saved. A block that is loaded and exported unchanged therefore compares as
/// equal, and saving one block cannot alter the numbers or dates of another.
/// </remarks>
internal static class ProfileDocument
{
    private static readonly JsonDocumentOptions ReadOptions = new() { MaxDepth = 256 };

    /// <summary>Throws if the text is not a profile document. Null gives no blocks.</summary>
    public static OrderedDictionary<string, StoredBlock> ReadBlocks(string? documentJson)
    {
        var blocks = new OrderedDictionary<string, StoredBlock>();
        if (documentJson is null)
            return blocks;
        using var document = JsonDocument.Parse(documentJson, ReadOptions);
        if (!document.RootElement.TryGetProperty("blocks", out var envelopes))
            return blocks;
        foreach (var envelope in envelopes.EnumerateObject())
        {
            var version = envelope.Value.GetProperty("version").GetInt32();
            blocks[envelope.Name] = new StoredBlock(version, envelope.Value.GetProperty("data").GetRawText());
        }
        return blocks;
    }

    /// <summary>Throws if the data of a block is not valid JSON, which would make the whole profile unreadable.</summary>
    public static string Write(
        string? profileId,
        string? parentId,
        string? externalId,
        IEnumerable<KeyValuePair<string, StoredBlock>> blocks
    )
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer))
        {
            writer.WriteStartObject();
            writer.WriteString("profileId", profileId);
            if (parentId is not null)
                writer.WriteString("parentId", parentId);
            if (externalId is not null)
                writer.WriteString("externalId", externalId);
            writer.WriteStartObject("blocks");
            foreach (var (name, block) in blocks)
            {
                writer.WriteStartObject(name);
                writer.WriteNumber("version", block.Version);
                writer.WritePropertyName("data");
                writer.WriteRawValue(block.Data);
                writer.WriteEndObject();
            }
            writer.WriteEndObject();
            writer.WriteEndObject();
        }
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    public readonly record struct StoredBlock(int Version, string Data);
}
