/// <summary>Serves the locks on whole profiles from <see cref="BackendLocks"/>.</summary>
public sealed class LockBackend() : BackendService(NetworkServiceType.LOCK)
{
    public override bool UsesMock => false;

    public BackendLocks Locks { get; private set; } = null!;

    /// <summary>Returns false if a server holds the profile's lock and <paramref name="writeKey"/> is not its key.</summary>
    public bool MayChangeProfile(ProfileId profileId, string? writeKey) =>
        !Locks.IsHeldByAnother(LockManager.ProfileLockId(profileId.group, profileId.entryId), writeKey);

    /// <summary>Returns whether a server holds the lock on a whole profile, which it takes for a login.</summary>
    public bool IsProfileLockedBy(long instanceId, ProfileId profileId) =>
        Locks.FindHolder(LockManager.ProfileLockId(profileId.group, profileId.entryId)) == instanceId;

    protected override void MapMethods()
    {
        Locks = Object.Add(new BackendLocks(Backend));
        Request("getLock", version: 1, GetLock);
        Request(
            "releaseLock",
            version: 1,
            (RpcCall call, string lockId, string? writeKey) =>
                new { releasedLock = Locks.ForServer(call.InstanceId).Release(lockId, writeKey) }
        );
    }

    private void GetLock(RpcCall call, string lockId) =>
        Locks.ReclaimUnused(
            [lockId],
            () =>
            {
                var writeKey = Locks.ForServer(call.InstanceId).TryAcquire(lockId);
                call.Reply(new { gotLock = writeKey is not null, writeKey });
            }
        );
}
