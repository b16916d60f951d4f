using Tarvel.Infrastructure;
using static LoginResultCode;
using static Tarvel.Infrastructure.ClientSystemConfig;
using static ThirdPartyAuthProvider;

/// <summary>
/// Carries out one login attempt: chooses a game server, connects to it and sends the login. <see cref="Client"/> decides on
/// retries.
/// </summary>
public sealed partial class ClientLoginProvider : Component
{
    /// <summary>The preference that is not 0 while the player refuses to sign in with the platform.</summary>
    public const string RejectedThirdPartyAuth = "RejectedThirdPartyAuth";

    /// <summary>Longer than the time-outs of all the services that a server waits for during a login.</summary>
    private const double ReplyTimeoutSeconds = 60;

    private static readonly Logger logger = Logging.GetLogger(typeof(ClientLoginProvider));

    /// <summary>Seconds to wait before logging in to a server on this machine.</summary>
    public float localServerLoginDelay;

    private GameServerDetails? lastGameServer;

    /// <summary>Whether an earlier login has succeeded. The next login chooses its server afresh all the same.</summary>
    public bool HasLastGameServer => lastGameServer is not null;

    public static bool UsingLocalServer() =>
        !ClientSystemConfig.Instance.loadBalancedMode && ClientNetworkConfig.Instance.staticConnectAddress == "127.0.0.1";

    /// <summary>Starts an attempt and returns at once.</summary>
    /// <param name="forceServerLocation">With <see cref="ServerLocation.None"/>, the configured location is used.</param>
    public ClientLoginRequest TryLogin(
        NetworkClient networkClient,
        string? deviceId,
        string? deviceKey,
        IEnumerable<string>? authConflictResolution = null,
        bool clearPreviousServer = false,
        ServerLocation forceServerLocation = ServerLocation.None
    )
    {
        if (forceServerLocation == ServerLocation.None)
            forceServerLocation = ClientSystemConfig.Instance.forceServerLocation;
        if (clearPreviousServer)
            lastGameServer = null;
        var request = new ClientLoginRequest(networkClient, deviceId, deviceKey, forceServerLocation, authConflictResolution);
        Run(RunToCompletion());
        return request;

        IEnumerator<Wait?> RunToCompletion()
        {
            yield return Run(Login(networkClient, request));

            // The routine has thrown, and whoever waits for the request must not wait for ever.
            if (!request.IsDone)
                Fail(networkClient, request, FAILED_CLIENT_UNKNOWN_ERROR.ToLoginResult());
        }
    }

    private static bool UsingLocalLoadBalancer() =>
        ClientSystemConfig.Instance is { loadBalancedMode: true } config
        && Uri.TryCreate(config.loadBalancerURL, UriKind.Absolute, out var url)
        && url.IsLoopback;

    private static LoginResultCode DescribeConnectionError(NetworkError error)
    {
        switch (error)
        {
            case NetworkError.Timeout:
                return FAILED_CLIENT_CONNECTION_TIMED_OUT;
            case NetworkError.VersionMismatch or NetworkError.CRCMismatch:
                return FAILED_CLIENT_NETWORK_VERSION_MISMATCH;
            case NetworkError.ServerFull:
                return FAILED_CLIENT_SERVER_FULL;
            default:
                var logType = error == NetworkError.WrongConnection ? LogType.Warning : LogType.Error;
                logger.Log(logType, $"Failed to connect to server with error code {error}");
                return FAILED_CLIENT_FAILED_TO_CONNECT;
        }
    }

    private static void Fail(NetworkClient networkClient, ClientLoginRequest request, LoginResult result)
    {
        // First, because a completion handler may start the next attempt.
        networkClient.Disconnect(DisconnectReason.LOGIN_FAILED);
        request.LoginResultData = result;
    }

    private IEnumerator<Wait?> Login(NetworkClient networkClient, ClientLoginRequest request)
    {
        if (!UsingLocalServer() && !UsingLocalLoadBalancer() && !World.Application.HasInternet)
        {
            request.LoginResultCode = FAILED_CLIENT_NO_INTERNET;
            yield break;
        }

        AdvertisingIdentifierResult? advertising = null;
        var hasAdvertisingIdentifier = DevicePlatform.Current.RequestAdvertisingIdentifier(
            (identifier, trackingEnabled, error) => advertising = new(identifier, trackingEnabled, error)
        );
        if (UsingLocalServer() && localServerLoginDelay > 0)
            yield return Wait.RealSeconds(localServerLoginDelay);

        GameServerDetails? server = null;
        yield return Run(ChooseGameServer(request, chosen => server = chosen));
        if (server is null)
            yield break;
        logger.Log($"Using game server: {server}");

        var thirdPartyAuthData = new ThirdPartyAuthData();
        if (World.Application.Preferences.GetInteger(RejectedThirdPartyAuth) == 0)
            yield return Run(SignInToPlatform(data => thirdPartyAuthData = data));

        logger.Log($"Connecting to server: {server}");
        var connecting = new WaitForCallback<NetworkError>(done =>
            networkClient.Connect(server.address, server.port, (error, _) => done(error))
        );
        yield return connecting;
        if (connecting.Result != NetworkError.Ok)
        {
            request.LoginResultCode = DescribeConnectionError(connecting.Result);
            yield break;
        }

        if (hasAdvertisingIdentifier)
        {
            logger.Log("Waiting for advertising identifier");
            yield return Wait.Until(() => advertising is not null);
            if (!string.IsNullOrEmpty(advertising!.Error))
                logger.LogWarning($"Failed to get advertising identifier: {advertising.Error}");
        }

        var message = CreateMessage(request, server, advertising);
        yield return Run(SendLogin(networkClient, request, server, message, thirdPartyAuthData));
    }

    private IEnumerator<Wait?> SignInToPlatform(Action<ThirdPartyAuthData> onData)
    {
        ThirdPartyAuthResult? result;
        while ((result = ThirdPartyAuthProvider.Instance.LoadThirdPartyAuthData(requestQuietLogin: false)) is null)
            yield return null;

        if (result.Status is ThirdPartyAuthStatus.FAILED_REJECTED_BY_USER)
            World.Application.Preferences.Set(RejectedThirdPartyAuth, 1);
        else if (result.Status is ThirdPartyAuthStatus.FAILED_ACCEPTED_BY_USER or ThirdPartyAuthStatus.SUCCEEDED)
            World.Application.Preferences.Set(RejectedThirdPartyAuth, 0);
        onData(result.Data);
    }

    private LoginMessage CreateMessage(ClientLoginRequest request, GameServerDetails server, AdvertisingIdentifierResult? advertising) =>
        new(
            server.accessToken,
            NetworkScriptableObjectProvider.AddFingerprint(ClientSystemConfig.Instance.clientVersion),
            request.deviceId,
            request.deviceKey,
            request.authConflictResolution,
            DevicePlatform.Current.Platform,
            World.Application.Identifier,
            World.Scenes.Active.Name,
            advertising?.TrackingEnabled ?? false,
            advertising?.AdvertisingIdentifier
        );

    private IEnumerator<Wait?> SendLogin(
        NetworkClient networkClient,
        ClientLoginRequest request,
        GameServerDetails server,
        LoginMessage message,
        ThirdPartyAuthData thirdPartyAuthData
    )
    {
        logger.Log("Logging in to server");
        LoginResult? result = null;
        networkClient.Login(writer => message.Write(writer, thirdPartyAuthData), reader => result = ReadResult(reader));
        var deadline = Clock.RealTime + ReplyTimeoutSeconds;
        yield return Wait.Until(() => result is not null || !networkClient.IsConnected || Clock.RealTime > deadline);
        if (result is null)
        {
            logger.Log("Disconnected during login");
            Fail(networkClient, request, FAILED_CLIENT_CONNECTION_TIMED_OUT.ToLoginResult());
            yield break;
        }

        logger.Log($"Received login result: {result.ResultCode}");
        if (result.ResultCode == SUCCEEDED)
        {
            logger.Log("Login success");
            lastGameServer = server;
            request.ThirdPartyAuthData = thirdPartyAuthData;
            request.LoginResultData = result;
            yield break;
        }

        logger.Log("Login failed. Reset ThirdPartyAuthState and disconnect");
        if (result.ResultCode is FAILED_INVALID_ACCESS_TOKEN or FAILED_SESSION_REJOIN)
            lastGameServer = null;
        Fail(networkClient, request, result);

        static LoginResult ReadResult(NetworkReader reader)
        {
            var reply = new LoginResult();
            reply.Deserialise(reader);
            return reply;
        }
    }

    private sealed record GameServerDetails(string address, int port, string accessToken)
    {
        /// <summary>Leaves out the access token, because the text is logged.</summary>
        public override string ToString() => $"{address}:{port}";
    }

    private sealed record AdvertisingIdentifierResult(string? AdvertisingIdentifier, bool TrackingEnabled, string? Error);
}
