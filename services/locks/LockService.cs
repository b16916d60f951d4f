namespace Tarvel.Infrastructure;

/// <param name="writeKey">Proves ownership of the lock. Null if it was refused. Never log it.</param>
/// <param name="release">Releases the lock without waiting for the answer.</param>
public delegate void GotLockCallback(bool gotLock, string? writeKey, Action? release);

/// <summary>Grants exclusive locks, so that only one game server at a time works on a profile. Every operation calls back exactly once.</summary>
public interface LockService : ServiceConnection
{
    void TryGetLock(string lockId, GotLockCallback gotLockCallback);

    void ReleaseLock(string lockId, string? writeKey, Action<bool>? releasedLockCallback);

    /// <summary>Takes the lock of a whole profile.</summary>
    void TryGetLock(string? profileType, string? profileId, GotLockCallback gotLockCallback) =>
        TryGetLock(LockManager.ProfileLockId(profileType, profileId), gotLockCallback);

    /// <summary>Releases the lock of a whole profile.</summary>
    void ReleaseLock(string? profileType, string? profileId, string? writeKey, Action<bool>? releasedLockCallback) =>
        ReleaseLock(LockManager.ProfileLockId(profileType, profileId), writeKey, releasedLockCallback);
}
