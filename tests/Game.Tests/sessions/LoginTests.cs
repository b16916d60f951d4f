using Tarvel.Infrastructure;
using static LoginResultCode;

/// <summary>Logins that reach the services, with every service a mock and again with the backend.</summary>
public abstract class LoginTests(bool usesBackend) : SessionTest(usesBackend)
{
    [Fact]
    public void NameAndStateAreFoundAgainAfterARestartOfTheServer()
    {
        Ada.LogIn().TakeName("Ada");
        var puid = Ada.Puid;
        SetCount(7);

        Server.Restart();
        Ada.LogIn();

        Ada.User.DisplayName.ShouldBe(new DisplayName("Ada", 1));
        Ada.Half<LedgerClient>().Count.ShouldBe(7);
        Ada.Puid.ShouldBe(puid);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void ADeviceGetsInOnlyWithItsFirstKeyAndOnlyOnceAtATime()
    {
        var login = Ada.LogIn().CreateLoginMessage();
        var other = StartClient(Server);

        other.SendNewLogin(login with { DeviceKey = "guessed" }).ShouldBe(FAILED_AUTH);
        other.SendNewLogin(login with { DeviceId = "new", DeviceKey = "" }).ShouldBe(FAILED_AUTH);
        other.SendNewLogin(login with { DeviceId = "" }).ShouldBe(FAILED_AUTH);
        other.SendNewLogin(login with { DeviceId = new string('x', 1000) }).ShouldBe(FAILED_AUTH);
        other.SendNewLogin(login).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);

        Ada.LogOut();
        other.SendNewLogin(login).ShouldBe(SUCCEEDED);
    }

    /// <summary>A client tries four times, with pauses of 2.5 seconds. The server gives up a silent connection after ten.</summary>
    [Fact]
    public void ADeviceReplacesItsOwnLostConnectionButNeverALiveOne()
    {
        var login = Ada.LogIn().CreateLoginMessage();
        var other = StartClient(Cluster.Backend is null ? Server : StartServer());
        Cluster.Advance(seconds: 10);
        other.SendNewLogin(login).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);
        Ada.ServerHalf<NetworkEntity>().Connection!.IsConnected.ShouldBeTrue();

        Cluster.Wire.SetSilent(Ada.Client.NetworkClient!.SocketId, isSilent: true);
        Cluster.Advance(seconds: 4.5);
        other.SendNewLogin(login).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);
        Cluster.Advance(seconds: 2.5);
        other.SendNewLogin(login).ShouldBe(SUCCEEDED);

        Cluster.Wire.SetSilent(Ada.Client.NetworkClient.SocketId, isSilent: false);
        Cluster.StepUntil(() => !Ada.Client.IsLoggedIn);
        Ada.TryLogIn().ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);
        other.Client.NetworkClient!.IsConnected.ShouldBeTrue();
    }

    /// <summary>Whoever can listen to a player's line can capture a login, and an encrypted one is as good as a readable one.</summary>
    [Fact]
    public void ACapturedLoginCannotBeSentAgain()
    {
        var login = Ada.CreateLoginMessage();
        var refused = Ada.CreateLoginMessage();
        Ada.SendLogin(login).ShouldBe(SUCCEEDED);
        Ada.LogOut();
        Ada.SendLogin(refused with { ClientVersion = "0.1.0" }).ShouldBe(FAILED_INVALID_CLIENT_VERSION);
        Server.Restart();
        var thief = StartClient(Server);

        thief.SendLogin(login).ShouldBe(FAILED_INVALID_ACCESS_TOKEN);
        thief.SendLogin(refused).ShouldBe(FAILED_INVALID_ACCESS_TOKEN);
        Ada.TryLogIn().ShouldBe(SUCCEEDED);
    }

    [Fact]
    public void AnAddressCannotFillTheDiskWithNewPlayers()
    {
        Ada.LogIn().LogOut();
        Cluster.Wire.ClientAddress = "203.0.113.5";
        Handler.newPlayerLimiter = new AddressLimiter(burst: 1, refillSeconds: 60);
        StartClient(Server).TryLogIn().ShouldBe(SUCCEEDED);
        var late = StartClient(Server);

        late.TryLogIn().ShouldBe(FAILED_NETWORK_SERVICES_DOWN);
        Ada.TryLogIn().ShouldBe(SUCCEEDED);
        Cluster.Advance(seconds: 60);
        late.TryLogIn().ShouldBe(SUCCEEDED);
    }

    [Theory]
    [InlineData(2, """{"count":5,"entries":[]}""", FAILED_NEWER_BUILD_VERSION)]
    [InlineData(1, """{"count":"not a number"}""", FAILED_PROFILE_LOAD)]
    [InlineData(0, "5", FAILED_PROFILE_LOAD)]
    public void ABlockThatCannotBeUsedFailsTheLoginAndNothingIsWritten(int version, string data, LoginResultCode expected)
    {
        WriteStored("Ledger", version, data);

        Ada.TryLogIn().ShouldBe(expected);

        ShouldHoldNothing();
        ReadStored("Ledger").ShouldBe(new LockAndLoadBlockResult("Ledger", null, null, version, data));
        ReadStored("LedgerCopy").blockData.ShouldBeNull();
        ReadStored("RootUser").blockData.ShouldBeNull();
    }

    [Fact]
    public void AnOlderBuildRefusesAProfileThatANewerOneHasLoaded()
    {
        SetBuild("2.0.0");
        Ada.LogIn().LogOut();

        SetBuild("1.9.9");
        Ada.TryLogIn().ShouldBe(FAILED_NEWER_BUILD_VERSION);
        ShouldHoldNothing();

        SetBuild("2.0.0");
        Ada.TryLogIn().ShouldBe(SUCCEEDED);

        void SetBuild(string version)
        {
            Server.World.Get<ServerSystemConfig>().buildVersion = version;
            Server.World.Get<ServerSystemConfig>().buildVersionChecker = Semver.SemVersion.Parse(version);
        }
    }

    [Fact]
    public void AnExceptionAfterTheLoadReleasesTheProfileAndSparesOtherSessions()
    {
        var bo = StartClient(Server);
        var login = bo.CreateLoginMessage();
        Secrets.Add(login.AccessKey);
        bo.SendLogin(login).ShouldBe(SUCCEEDED);

        // Without its record the key is taken for a new one, but it names Bo's session.
        Server.Do(static () => DocStoreProvider.Instance.ClearState(UsedLoginTable.DatabaseGroup));
        Ada.SendLogin(Ada.CreateLoginMessage() with { AccessKey = login.AccessKey }).ShouldBe(FAILED_UNKNOWN_ERROR);

        Sessions.TotalSessions.ShouldBe(1);
        bo.LogOut();
        ShouldHoldNothing();
    }

    [Fact]
    public void AChosenNameIsFilteredAndCanBeLookedUpAtOnce()
    {
        Ada.LogIn();
        LookUpName().ShouldBe((false, null));

        // Without a platform sign-in, claiming a platform name must not get past the filter.
        Ask("Big Sh IT", DisplayNameExternalSource.GAME_CENTER).ShouldBe(DisplayName.ValidationResult.ContainsExpletives);
        Ask(new string('x', 900), DisplayNameExternalSource.NONE).ShouldBe(DisplayName.ValidationResult.TooLong);
        Cluster.LogLines.ShouldNotContain(static line => line.Contains("xxxxxxxx"));
        Ask("Ada", DisplayNameExternalSource.NONE).ShouldBe(DisplayName.ValidationResult.Valid);
        Ask("Eve", DisplayNameExternalSource.NONE).ShouldBe(DisplayName.ValidationResult.NameAlreadySet);

        LookUpName().ShouldBe((true, new DisplayName("Ada", 1)));

        DisplayName.ValidationResult Ask(string name, DisplayNameExternalSource source) =>
            Ada.Call<DisplayName.DisplayNameChangeReply>(done =>
                Ada.User.SetDisplayName(name, source, allowOverwrite: false, done)
            ).ValidationResult;

        (bool, DisplayName?) LookUpName() =>
            Server.Call<(bool, DisplayName?)>(done =>
                PuidLookupServer.Instance.LookupDisplayNameByPuid(
                    "User",
                    PuidUtils.FormatPuid(Ada.Puid),
                    (found, name) => done((found, name))
                )
            );
    }

    [Fact]
    public void AFloodOfNameChangesIsRefusedForAWhile()
    {
        Ada.LogIn();

        Enumerable.Range(0, 40).Count(_ => Ada.TakeName("Ada").Success).ShouldBeInRange(10, 25);

        Cluster.Advance(seconds: 5);
        Ada.TakeName("Ada").Success.ShouldBeTrue();
    }

    public sealed class WithMocks() : LoginTests(usesBackend: false);

    public sealed class WithBackend() : LoginTests(usesBackend: true)
    {
        [Fact]
        public void AnotherDeviceOfTheAccountDoesNotEndALostConnection()
        {
            var laptop = StartClient(Server);
            var login = laptop.CreateLoginMessage();
            laptop.LogIn().LogOut();
            var puid = Ada.LogIn().Puid;
            Ada.LogOut();
            MergeIntoAdas(login.DeviceId, puid);

            Ada.LogIn();
            Cluster.Wire.SetSilent(Ada.Client.NetworkClient!.SocketId, isSilent: true);
            Cluster.Advance(seconds: 7);
            laptop.SendNewLogin(login).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);
            Cluster.Advance(seconds: 1);
            laptop.SendNewLogin(login).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);
        }

        private void MergeIntoAdas(string deviceId, string puidToKeep) =>
            Server
                .Call<MergeAccountResultData>(done =>
                    NetworkServices.Instance.AuthService!.MergeAccounts(
                        deviceId,
                        ThirdPartyAuthType.NONE,
                        thirdPartyAuthId: null,
                        MockAuthService.AccountIdOf(AdaId.entryId!),
                        conflictResolution: [puidToKeep],
                        writeKey: null,
                        done
                    )
                )
                .Result.ShouldBe(MergeAccountResult.SUCCEEDED);
    }
}
