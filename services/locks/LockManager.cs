using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The backend locks that this server holds. It answers when the backend asks whether one of them is still in use.</summary>
public sealed class LockManager : MonoSingleton<LockManager>
{
    public const string LOCK_KEY_SEPARATOR = ".";

    private readonly Dictionary<string, Lock> locksHeld = [];

    public int TotalLocks => locksHeld.Count;

    public static string ProfileLockId(string? profileType, string? profileId) => profileType + LOCK_KEY_SEPARATOR + profileId;

    public bool IsLockHeld(string lockId) => locksHeld.ContainsKey(lockId);

    public void RegisterLock(string lockId, string writeKey)
    {
        if (!locksHeld.TryAdd(lockId, new Lock(writeKey)))
            throw new InvalidOperationException($"Lock {lockId} already held");
    }

    /// <summary>Lets the backend take the lock the next time it asks about it.</summary>
    public void MakeLockStealable(string lockId) => locksHeld.GetValueOrDefault(lockId)?.isStealable = true;

    public void UnregisterLock(string lockId) => locksHeld.Remove(lockId);

    /// <summary>Forgets a lock only if it is held with this key. The record may be that of a later holder on this server.</summary>
    public void UnregisterLock(string lockId, string? writeKey)
    {
        if (locksHeld.TryGetValue(lockId, out var held) && held.writeKey == writeKey)
            locksHeld.Remove(lockId);
    }

    public void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer) =>
        jsonRpcServer.RegisterRequestHandler(
            "checkLockStatus",
            currentVersion: 1,
            (_, parameters, _, reply) => reply(error: null, new JObject { ["lockInUse"] = CheckLockStatus(parameters as JObject) })
        );

    public void RegisterAdminWebPages(WebSocketServer server)
    {
        server.AddJsonWebHandler(
            "/lock-manager/status",
            () => new JArray(locksHeld.Select(held => new JObject { ["lockId"] = held.Key, ["isStealable"] = held.Value.isStealable }))
        );
        server.AddWebHandler("/lock-manager/release", ReleaseByAdmin);
    }

    private bool CheckLockStatus(JObject? parameters)
    {
        var lockId = (string?)parameters?["lockId"] ?? "";
        if (!locksHeld.TryGetValue(lockId, out var held) || held.writeKey != (string?)parameters?["writeKey"])
            return false;
        if (held.isStealable)
            locksHeld.Remove(lockId);
        return !held.isStealable;
    }

    private void ReleaseByAdmin(WebPageRequest request)
    {
        request.ContentType = "application/json";
        if (request.Query.TryGetValue("lockId", out var lockId))
            request.Write(locksHeld.Remove(lockId) ? $"{lockId} unlocked" : $"{lockId} was not locked");
        else
            request.Write("No lock with that ID found");
    }

    private sealed class Lock(string writeKey)
    {
        public readonly string writeKey = writeKey;
        public bool isStealable;
    }
}
