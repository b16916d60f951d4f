/*
 * Checks how display names are numbered, stored and looked up, once with a backend and once
 * without. The abstract class holds the tests, and its two nested classes make them run by passing
 * a different usesBackend to the base. Create and Set wait for the service's callback and flatten
 * it to one string, so a test compares either the formatted name or the validation result.
 */
using System.Net;

public abstract class DisplayNameServiceTests(bool usesBackend) : ServiceTest<DisplayNameService>(usesBackend)
{
    private static readonly ProfileId Ada = ProfileId.ForUser("ada");
    private static readonly ProfileId Bo = ProfileId.ForUser("bo");

    [Fact]
    public void SequenceIdsAreCountedForEachBaseNameAndNameSpace()
    {
        Create("space", "Rook").ShouldBe("Rook (1)");
        Create("space", "Rook").ShouldBe("Rook (2)");
        // The count is case-sensitive: "rook" starts at 1 although "Rook" has reached 2.
        Create("space", "rook").ShouldBe("rook (1)");
        Create("other", "Rook").ShouldBe("Rook (1)");
        Create("space", "Ro").ShouldBe("TooShort");
        // Setting a name draws from the same count as creating one, so the third "Rook" in "space"
        // gets 3.
        Set(Ada, "Rook").ShouldBe("Rook (3)");
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void APlayerIsFoundByIdPuidAndTheLatestName()
    {
        Call<AuthResultData>(done =>
            Server.Services.AuthService!.Auth(
                "ada",
                "key",
                new(),
                IPAddress.Loopback,
                conflictResolution: null,
                doNotCreateUser: false,
                done
            )
        );
        // The puid record is read in the backend's process if there is one, otherwise in the
        // server's.
        var puid = ((TestProcess?)Cluster.Backend ?? Server).Get(static () => MockPuidUtils.GetPuidRecordByProfileId("ada")!.puid);
        Set(Ada, "First");
        Set(Ada, "Rook");
        var rook = new DisplayName("Rook", 1);

        // Ada is asked for twice but fills one entry, and the unknown Bo is present with null
        // instead of being left out.
        var names = Call<Dictionary<ProfileId, DisplayNameAndExternalSource?>>(done => Service.LookupDisplayNames([Ada, Bo, Ada], done));
        names.ShouldBe(
            new Dictionary<ProfileId, DisplayNameAndExternalSource?> { [Ada] = new(DisplayNameExternalSource.NONE, rook), [Bo] = null }
        );
        Call<DisplayName?>(done => Service.LookupDisplayNameByPuid("User", puid, (_, name) => done(name))).ShouldBe(rook);
        Call<string?>(done => Service.LookupProfileId("User", rook, (_, id) => done(id))).ShouldBe("ada");
        Call<string?>(done => Service.LookupProfileId("User", new DisplayName("First", 1), (_, id) => done(id))).ShouldBeNull();
        Cluster.Errors.ShouldBeEmpty();
    }

    private static DisplayNameCallback Describe(Action<string> done) =>
        (success, validation, name) => done(success ? $"{name}" : $"{validation}");

    private string Create(string space, string name) =>
        Call<string>(done => Service.CreateDisplayName(space, name, DisplayNameExternalSource.NONE, Describe(done)));

    private string Set(ProfileId id, string name) =>
        Call<string>(done => Service.SetDisplayName("space", id, writeKey: null, name, DisplayNameExternalSource.NONE, Describe(done)));

    public sealed class Mock() : DisplayNameServiceTests(usesBackend: false);

    public sealed class Network() : DisplayNameServiceTests(usesBackend: true);
}
