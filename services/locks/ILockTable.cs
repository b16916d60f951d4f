namespace Tarvel.Infrastructure;

/// <summary>The record of who holds which lock, kept by whoever grants locks. A holder proves itself with the lock's write key.</summary>
public interface ILockTable
{
    /// <summary>Grants a free lock and returns its new write key. Returns null if the lock is taken.</summary>
    string? TryAcquire(string lockId);

    bool IsHeldWith(string lockId, string? writeKey);

    /// <summary>Frees a lock. Returns false, and changes nothing, unless it is held with this key.</summary>
    bool Release(string lockId, string? writeKey);
}
