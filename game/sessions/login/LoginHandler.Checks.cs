/*
 * Screens a login before the wait for authentication, working on the one LoginAttempt that the
 * steps share. Login calls TryReadMessage first, then chains CheckClient, TryRejoin, CheckAccess
 * and ReadSignIn with ??, so the first code that is not null skips the rest. The reader is
 * consumed in a fixed order: message, third-party data, device details. What CheckAccess and
 * ReadSignIn store in the attempt later goes into the session data. Refuse only logs and hands the
 * code back; sending the answer is left to the caller.
 */
using Newtonsoft.Json;
using Semver;
using Tarvel.Infrastructure;
using static LoginResultCode;

/// <content>The checks that come before authentication. Each returns the code of a refusal, or null to go on.</content>
public sealed partial class LoginHandler
{
    /// <summary>Logs why a login is refused, and returns the code.</summary>
    private static LoginResultCode Refuse(LoginAttempt attempt, LoginResultCode code, string reason)
    {
        // Message is still null when reading it has failed; Quote then yields an empty pair of
        // quotes.
        var device = Quote(attempt.Message?.DeviceId);
        var version = Quote(attempt.Message?.ClientVersion);
        Warn(attempt, $"{code} ({(int)code}) for {attempt.IpAddress}, device {device}, version {version}: {reason}");
        return code;
    }

    /// <summary>Shortens and quotes what a client has sent, so that it cannot pass for other parts of a log line.</summary>
    private static string Quote(string? text)
    {
        // A null text fails the length comparison and becomes an empty string; a longer one is cut
        // to MaxIdLength characters plus three dots.
        var shown = text?.Length > DeviceKeyTable.MaxIdLength ? text[..DeviceKeyTable.MaxIdLength] + "..." : text ?? "";
        // Escaping turns a line break into \n and a quote into \", so the text stays on one line
        // inside its quotes.
        return JsonConvert.ToString(shown, '"', StringEscapeHandling.EscapeNonAscii);
    }

    /// <summary>Logs what any stranger can cause: as a warning, as far as the limit on such lines allows.</summary>
    private static void Warn(LoginAttempt attempt, string text) =>
        logger.Log(attempt.Connection.TryTakeLogLine() ? LogType.Warning : LogType.Log, text);

    private static LoginMessage? TryReadMessage(LoginAttempt attempt)
    {
        try
        {
            return LoginMessage.Read(attempt.Reader);
        }
        catch (Exception exception)
        {
            // Only the log line matters here: Login sees the null and answers with the same code
            // itself.
            Refuse(attempt, FAILED_UNKNOWN_ERROR, $"Login disallowed due to a malformed message: {exception.Message}");
            return null;
        }
    }

    private static LoginResultCode? CheckClient(LoginAttempt attempt, LoginMessage message)
    {
        if (!IsAcceptedVersion(message.ClientVersion))
            return Refuse(attempt, FAILED_INVALID_CLIENT_VERSION, "Login disallowed due to invalid client version");

        var hasOwnClient = ClientNetworkConfig.Instance.isAvailable;
        // A mismatched identifier is refused only while no own client is available.
        if (!IsExpectedApplication(message.Platform, message.ApplicationIdentifier) && !hasOwnClient)
        {
            var identifier = Quote(message.ApplicationIdentifier);
            return Refuse(
                attempt,
                FAILED_INVALID_APPLICATION_IDENTIFIER,
                $"Login disallowed due to invalid application identifier: {identifier}"
            );
        }

        // This runs before TryRejoin, so a server that is shutting down refuses rejoins as well.
        return ServerShutdown.Instance.IsShuttingDown
            ? Refuse(attempt, FAILED_SERVER_SHUTTING_DOWN, "Login disallowed due to server shutdown in progress")
            : null;
    }

    /// <summary>
    /// Strict parsing needs all three numbers, so "1.2" is refused. Without a configured range the
    /// comparison with true fails, and no version is accepted.
    /// </summary>
    private static bool IsAcceptedVersion(string? clientVersion) =>
        SemVersion.TryParse(clientVersion, SemVersionStyles.Strict, out var version)
        && ServerSystemConfig.Instance.clientVersionRange?.Contains(version) == true
        && NetworkScriptableObjectProvider.HasSameContent(version);

    private static bool IsExpectedApplication(RuntimePlatform platform, string identifier)
    {
        var config = ServerSystemConfig.Instance;
        // Platforms other than these two pass with any identifier.
        return platform switch
        {
            RuntimePlatform.IOS => identifier == config.expectedBundleIdIOS,
            RuntimePlatform.Android => identifier == config.expectedPackageIdGooglePlay || identifier == config.expectedPackageIdAmazon,
            _ => true,
        };
    }

    private static LoginResultCode? CheckAccess(LoginAttempt attempt, LoginMessage message)
    {
        if (ServerSystemConfig.Instance.behindLoadBalancer)
        {
            attempt.KeyData = LoadBalancing.Instance.ConsumeAccessKeyIfAllowed(message.AccessKey);
            if (attempt.KeyData is null)
                return Refuse(attempt, FAILED_INVALID_ACCESS_TOKEN, "Login disallowed due to invalid access token");
        }

        // Login records the repeat before all checks, but it is judged only here, after TryRejoin,
        // because a rejoin presents the same key again.
        if (attempt.IsRepeated)
            return Refuse(attempt, FAILED_INVALID_ACCESS_TOKEN, "Login disallowed: the same login came before");

        // Without a load balancer KeyData is null and the pattern is false, so a lost broker then
        // refuses the login.
        var mayEnterWithoutBroker = attempt.KeyData is { ForceAccessWithoutRabbitMQ: true };
        return IsBrokerDown && !mayEnterWithoutBroker ? Refuse(attempt, FAILED_INVALID_ACCESS_TOKEN, BrokerLost) : null;
    }

    /// <summary>Reads the rest of the message, and checks that the services are ready to authenticate it.</summary>
    private static LoginResultCode? ReadSignIn(LoginAttempt attempt, LoginMessage message)
    {
        var config = ServerSystemConfig.Instance;
        try
        {
            // Continues at the position where LoginMessage.Read stopped.
            attempt.ThirdPartyAuthData = ThirdPartyAuthData.Deserialise(
                attempt.Reader,
                config.expectedBundleIdIOS,
                config.expectedBundleIdOSX,
                SharedSystemConfig.Instance.googlePlayServerClientId
            );
        }
        catch (Exception exception)
        {
            var reason = $"Exception decoding third party auth data: {exception.Message}";
            return Refuse(attempt, FAILED_THIRD_PARTY_AUTH_DESERIALISATION, reason);
        }
        logger.Log($"Received login request, device ID: {message.DeviceId} third party auth type: {attempt.ThirdPartyAuthData.Type}");

        try
        {
            attempt.DeviceDetails = new DeviceDetails(attempt.Reader);
        }
        catch (Exception exception)
        {
            Warn(attempt, $"The device details of a login cannot be read: {exception.Message}");
        }

        return NetworkServices.Instance.IsReadyForLogin()
            ? null
            : Refuse(attempt, FAILED_NETWORK_SERVICES_DOWN, "Cannot log in - network services are not ready yet!");
    }
}
