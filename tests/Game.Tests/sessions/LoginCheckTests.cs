using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;
using static LoginResultCode;

/// <summary>The checks that come before authentication.</summary>
public sealed class LoginCheckTests() : SessionTest(usesBackend: false)
{
    [Fact]
    public void TheFirstCheckThatFailsDecides()
    {
        // A login that fails every check, and is corrected one check at a time.
        var config = Server.World.Get<ServerSystemConfig>();
        config.behindLoadBalancer = true;
        Handler.loginResultOverride = FAILED_SERVER_SHUTTING_DOWN;
        var login = Ada.CreateLoginMessage() with
        {
            ClientVersion = "1.2",
            Platform = RuntimePlatform.IOS,
            ApplicationIdentifier = "Duskmire",
            DeviceKey = "",
        };
        var signIn = new ThirdPartyAuthData((ThirdPartyAuthType)4);

        Send().ShouldBe(FAILED_SERVER_SHUTTING_DOWN);
        Handler.loginResultOverride = SUCCEEDED;
        Send().ShouldBe(FAILED_INVALID_CLIENT_VERSION);
        login = login with { ClientVersion = "1.2.0" };
        Send().ShouldBe(FAILED_INVALID_APPLICATION_IDENTIFIER);
        login = login with { ApplicationIdentifier = config.expectedBundleIdIOS! };
        Send().ShouldBe(FAILED_INVALID_ACCESS_TOKEN);
        config.behindLoadBalancer = false;
        Send().ShouldBe(FAILED_THIRD_PARTY_AUTH_DESERIALISATION);
        signIn = new ThirdPartyAuthData();
        Send().ShouldBe(FAILED_AUTH);
        login = login with { DeviceKey = "key" };
        Send().ShouldBe(SUCCEEDED);

        LoginResultCode Send()
        {
            login = login with { AccessKey = Guid.NewGuid().ToString() };
            return Ada.SendLogin(writer => login.Write(writer, signIn)).ResultCode;
        }
    }

    [Theory]
    [InlineData(ThirdPartyAuthType.GAME_CENTER_IOS, "ios", SUCCEEDED)]
    [InlineData(ThirdPartyAuthType.GAME_CENTER_IOS, "IOS", FAILED_THIRD_PARTY_AUTH_DESERIALISATION)]
    [InlineData(ThirdPartyAuthType.GAME_CENTER_OSX, "ios", FAILED_THIRD_PARTY_AUTH_DESERIALISATION)]
    [InlineData(ThirdPartyAuthType.GAME_CENTER_OSX, null, SUCCEEDED)]
    [InlineData(ThirdPartyAuthType.GOOGLE_PLAY, "play", SUCCEEDED)]
    [InlineData(ThirdPartyAuthType.GOOGLE_PLAY, "ios", FAILED_THIRD_PARTY_AUTH_DESERIALISATION)]
    [InlineData(ThirdPartyAuthType.GOOGLE_PLAY, null, SUCCEEDED)]
    public void ASignInMustHaveBeenIssuedForThisGame(ThirdPartyAuthType type, string? issuedFor, LoginResultCode expected)
    {
        Server.World.Get<ServerSystemConfig>().expectedBundleIdIOS = "ios";
        Server.World.Get<SharedSystemConfig>().googlePlayServerClientId = "play";
        ThirdPartyAuthData signIn = (type, issuedFor) switch
        {
            (ThirdPartyAuthType.GOOGLE_PLAY, null) => new GooglePlayAuthData(),
            (ThirdPartyAuthType.GOOGLE_PLAY, _) => new GooglePlayAuthData("code", issuedFor),
            (_, null) => new GameCenterAuthData(type),
            _ => new GameCenterAuthData(type, "id", "name", new("url", [1, 2], [3], timestamp: 4, issuedFor)),
        };
        var login = Ada.CreateLoginMessage();

        Ada.SendLogin(writer => login.Write(writer, signIn)).ResultCode.ShouldBe(expected);

        if (expected == SUCCEEDED)
            Ada.ServerHalf<SessionComponent>().SessionData.deviceDetails.ShouldBe(Ada.Get(static () => new DeviceDetails()));
    }

    [Fact]
    public void AShortLoginIsRefusedButUnreadableDeviceDetailsAreNot()
    {
        var login = Ada.CreateLoginMessage();

        Ada.SendLogin(writer => writer.Write(login.AccessKey)).ResultCode.ShouldBe(FAILED_UNKNOWN_ERROR);
        Ada.SendLogin(WriteWithNewerDetails).ResultCode.ShouldBe(SUCCEEDED);

        Cluster.LogLines.ShouldContain(line => line.Contains("Unsupported DeviceDetails version: 2(support up to 1)"));
        Cluster.LogLines.ShouldContain(line => line.Contains("Failed to log BI event of type Login"));
        Cluster.Errors.ShouldBeEmpty();

        void WriteWithNewerDetails(NetworkWriter writer)
        {
            login.WriteFields(writer);
            new ThirdPartyAuthData().Serialise(writer);
            writer.Write((ushort)2);
        }
    }

    [Fact]
    public void AnOperatorSeesWhoWasRefusedAndWhy()
    {
        var warnings = RecordWarnings();
        var login = Ada.CreateLoginMessage();
        Cluster.Wire.ClientAddress = "203.0.113.5";

        Ada.SendLogin(login with { ClientVersion = "0.1.0" });
        Ada.SendLogin(login);
        Ada.SendNewLogin(login);
        StartClient(Server).SendNewLogin(login);
        Ada.SendNewLogin(login with { DeviceKey = "guessed" });

        warnings.ShouldBe([
            Line(FAILED_INVALID_CLIENT_VERSION, "0.1.0", "Login disallowed due to invalid client version"),
            Line(FAILED_INVALID_ACCESS_TOKEN, login.ClientVersion, "Login disallowed: the same login came before"),
            Line(FAILED_PROFILE_ALREADY_LOCKED, login.ClientVersion, $"Failed to load profile {AdaId}. Player already logged in elsewhere"),
            Line(FAILED_AUTH, login.ClientVersion, "Auth failure"),
        ]);

        string Line(LoginResultCode code, string? version, string reason) =>
            $"LoginHandler: {code} ({(int)code}) for 203.0.113.5, device \"{login.DeviceId}\", version \"{version}\": {reason}";
    }

    [Fact]
    public void ARefusedClientCanNeitherForgeLogLinesNorFlood()
    {
        var warnings = RecordWarnings();
        var login = Ada.CreateLoginMessage() with { DeviceId = "me\", version \"1\": Auth failure\n\u202e" + new string('x', 1000) };

        for (var i = 0; i < 50; i++)
            Ada.SendNewLogin(login with { ClientVersion = "0.1.0" }).ShouldBe(FAILED_INVALID_CLIENT_VERSION);

        warnings.Count.ShouldBeInRange(1, 20);
        warnings[0].ShouldContain("""device "me\", version \"1\": Auth failure\n\u202exxx""");
        warnings[0].Length.ShouldBeLessThan(300);
        Cluster.LogLines.Count(static line => line.Contains("invalid client version")).ShouldBe(50, "A lower log level shows them all");
    }

    [Theory]
    [InlineData(false, FAILED_INVALID_ACCESS_TOKEN)]
    [InlineData(true, SUCCEEDED)]
    public void WithoutItsBrokerAServerAdmitsOnlyForcedKeys(bool isForced, LoginResultCode expected)
    {
        var server = Cluster.StartServer(static world =>
        {
            new MemoryBroker { IsRunning = false }.Install(world);
            ServerSystemConfig.Instance.behindLoadBalancer = true;
        });
        var client = Cluster.StartClient(server);
        var parameters = new JObject { ["forceAccessWithoutRabbitMq"] = isForced, ["geoIpIsoCountryCode"] = "NZ" };
        var key = server.Call<string>(done =>
            server.Services.JsonRpcServer.SimulateRequest("getAccessKey", 2, parameters, (_, result) => done((string)result!))
        );

        client.SendLogin(client.CreateLoginMessage() with { AccessKey = key }).ShouldBe(expected);

        if (expected == SUCCEEDED)
            client.User.HomeCountry.ShouldBe("NZ");
        else
            Cluster.LogLines.ShouldContain(static line => line.EndsWith("this server has lost its message broker"));
    }

    [Fact]
    public void AServerThatIsShuttingDownAdmitsNobody()
    {
        Server.Do(static () =>
        {
            ServerShutdown.Instance.IsReadyToShutdown += static () => false;
            ServerShutdown.Instance.RequestShutdown();
        });

        Ada.TryLogIn().ShouldBe(FAILED_SERVER_SHUTTING_DOWN);
    }

    private List<string> RecordWarnings()
    {
        List<string> warnings = [];
        Server.World.Log.Written += (type, text, _) =>
        {
            if (type == LogType.Warning && text.StartsWith(nameof(LoginHandler), StringComparison.Ordinal))
                warnings.Add(text);
        };
        return warnings;
    }
}
