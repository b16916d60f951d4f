namespace Tarvel.Infrastructure;

/// <summary>One loaded block.</summary>
/// <param name="obtainLockResult">What the service says about the attempt to lock. Nothing interprets it.</param>
/// <param name="writeKey">Null if the block was not locked.</param>
/// <param name="blockData">The JSON text of the data, or null if the profile has none for this block.</param>
public sealed record LockAndLoadBlockResult(string blockId, string? obtainLockResult, string? writeKey, int blockVersion, string? blockData)
{
    /// <summary>Leaves out the write key, because the text may be logged.</summary>
    public override string ToString() => $"{blockId} v{blockVersion}";
}
