namespace Tarvel.Infrastructure;

/// <summary>Locks without a backend. They never expire, and every callback runs before the call returns.</summary>
public sealed class MockLockService : MockServiceConnection, LockService
{
    private readonly MemoryLockTable lockTable = new();

    public int TotalLocks => lockTable.Count;

    public void TryGetLock(string lockId, GotLockCallback gotLockCallback)
    {
        if (lockTable.TryAcquire(lockId) is { } writeKey)
            gotLockCallback(true, writeKey, () => ReleaseLock(lockId, writeKey, null));
        else
            gotLockCallback(false, null, null);
    }

    public void ReleaseLock(string lockId, string? writeKey, Action<bool>? releasedLockCallback)
    {
        var isReleased = lockTable.Release(lockId, writeKey);
        releasedLockCallback?.Invoke(isReleased);
    }
}
