using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's lock service. It records the locks that it holds in the <see cref="LockManager"/>.</summary>
public sealed class NetworkLockService : NetworkServiceConnection, LockService
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkLockService));

    public void TryGetLock(string lockId, GotLockCallback gotLockCallback)
    {
        if (LockManager.Instance.IsLockHeld(lockId))
        {
            logger.Log($"This server thinks a lock is already held by it: {lockId}");
            gotLockCallback(false, null, null);
            return;
        }

        var request = new RpcRequest("getLock", 1, new JObject { ["lockId"] = lockId })
        {
            DescribeError = error => $"LockService: Error obtaining lock. Code: {error.code}",
        };
        Request(request, ReadWriteKey, _ => null, Answer);

        string? ReadWriteKey(JToken result)
        {
            if (!(bool)result["gotLock"]!)
                return null;
            var writeKey = (string?)result["writeKey"] ?? throw new InvalidDataException("A lock was granted without a write key");
            LockManager.Instance.RegisterLock(lockId, writeKey);
            return writeKey;
        }

        void Answer(string? writeKey) =>
            gotLockCallback(writeKey is not null, writeKey, writeKey is null ? null : () => ReleaseLock(lockId, writeKey, null));
    }

    public void ReleaseLock(string lockId, string? writeKey, Action<bool>? releasedLockCallback)
    {
        // If the request is lost, the backend asks about the lock later and learns that it is free.
        LockManager.Instance.UnregisterLock(lockId);
        var request = new RpcRequest("releaseLock", 1, new JObject { ["lockId"] = lockId, ["writeKey"] = writeKey })
        {
            DescribeError = error => $"LockService: Error releasing lock. Code: {error.code}, message: {error.message}",
        };
        Request(request, result => (bool)result["releasedLock"]!, _ => false, releasedLockCallback);
    }
}
