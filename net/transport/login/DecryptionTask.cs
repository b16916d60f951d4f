namespace Tarvel;

/// <summary>A login that is queued in a <see cref="DecryptionThread"/>.</summary>
/// <param name="Rank">How many logins from the same address were waiting when this one came. The lowest rank goes
/// first.</param>
internal sealed record DecryptionTask(NetworkConnection connection, byte[] encryptedData, int Rank)
{
    /// <summary>Null until the login is decrypted, and if that failed.</summary>
    public byte[]? DecryptedData { get; set; }

    /// <summary>Why the decryption failed, or null.</summary>
    public string? Error { get; set; }
}
