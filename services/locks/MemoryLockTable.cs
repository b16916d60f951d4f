namespace Tarvel.Infrastructure;

/// <summary>Locks that last until they are released or the process ends.</summary>
public sealed class MemoryLockTable : ILockTable
{
    private readonly Dictionary<string, string> writeKeys = [];

    public int Count => writeKeys.Count;

    public string? TryAcquire(string lockId) => writeKeys.ContainsKey(lockId) ? null : writeKeys[lockId] = Guid.NewGuid().ToString();

    public bool IsHeldWith(string lockId, string? writeKey) => writeKeys.TryGetValue(lockId, out var held) && held == writeKey;

    public bool Release(string lockId, string? writeKey) => IsHeldWith(lockId, writeKey) && writeKeys.Remove(lockId);
}
