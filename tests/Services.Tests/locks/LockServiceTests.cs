/*
 * Tests named locks against the mock and against the backend. Take returns the write key of a
 * granted lock, or null when it is refused, and Release needs that key. The Network class also
 * covers the server's side: answering whether it still uses a lock, making one stealable, and the
 * admin page that releases one.
 */
using Newtonsoft.Json.Linq;

public abstract class LockServiceTests(bool usesBackend) : ServiceTest<LockService>(usesBackend)
{
    [Fact]
    public void ALockIsGrantedAgainOnlyAfterItsRelease()
    {
        var key = Take("a").ShouldNotBeNull();
        Take("a").ShouldBeNull();
        Take("b").ShouldNotBeNull();

        // A wrong key must leave the lock held, which the refused Take after it proves.
        Release("a", "wrong").ShouldBeFalse();
        Take("a").ShouldBeNull();
        Release("a", key).ShouldBeTrue();
        // Each grant has a new key, so an old holder can't release the lock of the next one.
        Take("a").ShouldNotBeNull().ShouldNotBe(key);
        // Refusals are normal answers and must not be logged as errors.
        Cluster.Errors.ShouldBeEmpty();
    }

    private string? Take(string lockId) => Call<string?>(done => Service.TryGetLock(lockId, (_, key, _) => done(key)));

    private bool Release(string lockId, string key) => Call<bool>(done => Service.ReleaseLock(lockId, key, done));

    public sealed class Mock() : LockServiceTests(usesBackend: false);

    public sealed class Network() : LockServiceTests(usesBackend: true)
    {
        [Fact]
        public void AServerClaimsALockUntilItIsStolenOrReleasedByAnAdmin()
        {
            var key = Take("a");
            Take("b");
            // The server claims a lock only when both the id and the write key match.
            IsInUse("a", "wrong").ShouldBeFalse();
            IsInUse("a", key).ShouldBeTrue();

            // The two locks end in different ways: "a" is only marked as stealable, while "b" is
            // released at once by the admin page. A second release and a request without an id
            // each get their own message.
            Server.Do(static () => LockManager.Instance.MakeLockStealable("a"));
            ReleaseByAdmin(new() { ["lockId"] = "b" }).ShouldBe("b unlocked");
            ReleaseByAdmin(new() { ["lockId"] = "b" }).ShouldBe("b was not locked");
            ReleaseByAdmin([]).ShouldBe("No lock with that ID found");
            // The stealable lock is not gone at once. After these 11 seconds the server must hold
            // no locks, and both ids can be granted again.
            Cluster.Advance(seconds: 11);

            Server.Get(static () => LockManager.Instance.TotalLocks).ShouldBe(0);
            Take("a").ShouldNotBeNull();
            Take("b").ShouldNotBeNull();
        }

        private string ReleaseByAdmin(Dictionary<string, string> query) =>
            System.Text.Encoding.UTF8.GetString(Server.GetAdminPage("/lock-manager/release", query).Content);

        /// <summary>
        /// Plays the part of the backend asking the server about a lock. An answer without
        /// lockInUse makes the cast throw, so it can't pass for false.
        /// </summary>
        private bool IsInUse(string lockId, string? writeKey) =>
            Call<bool>(done =>
                Server.Services.JsonRpcServer.SimulateRequest(
                    "checkLockStatus",
                    1,
                    new JObject { ["lockId"] = lockId, ["writeKey"] = writeKey },
                    (_, result) => done((bool)result!["lockInUse"]!)
                )
            );
    }
}
