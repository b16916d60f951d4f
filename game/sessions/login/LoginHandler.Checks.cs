using Semver;
using Tarvel.Infrastructure;
using static LoginResultCode;

/// <content>The checks that come before authentication. Each returns the code of a refusal, or null to go on.</content>
public sealed partial class LoginHandler
{
    /// <summary>Logs what any stranger can cause, as far as the limit on such lines allows.</summary>
    private static void Warn(LoginAttempt attempt, string text)
    {
        if (attempt.Connection.TryTakeLogLine())
            logger.LogWarning(text);
    }

    private static LoginMessage? TryReadMessage(LoginAttempt attempt)
    {
        try
        {
            return LoginMessage.Read(attempt.Reader);
        }
        catch (Exception exception)
        {
            Warn(attempt, $"Login disallowed due to a malformed message: {exception.Message}");
            return null;
        }
    }

    private static LoginResultCode? CheckClient(LoginMessage message)
    {
        if (!IsAcceptedVersion(message.ClientVersion))
        {
            logger.Log("Login disallowed due to invalid client version");
            return FAILED_INVALID_CLIENT_VERSION;
        }

        var hasOwnClient = ClientNetworkConfig.Instance.isAvailable;
        if (!IsExpectedApplication(message.Platform, message.ApplicationIdentifier) && !hasOwnClient)
        {
            logger.Log($"Login disallowed due to invalid application identifier: {message.ApplicationIdentifier}");
            return FAILED_INVALID_APPLICATION_IDENTIFIER;
        }

        if (ServerShutdown.Instance.IsShuttingDown)
        {
            logger.Log("Login disallowed due to server shutdown in progress");
            return FAILED_SERVER_SHUTTING_DOWN;
        }
        return null;
    }

    private static bool IsAcceptedVersion(string? clientVersion) =>
        SemVersion.TryParse(clientVersion, SemVersionStyles.Strict, out var version)
        && ServerSystemConfig.Instance.clientVersionRange?.Contains(version) == true
        && NetworkScriptableObjectProvider.HasSameContent(version);

    private static bool IsExpectedApplication(RuntimePlatform platform, string identifier)
    {
        var config = ServerSystemConfig.Instance;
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
            {
                logger.Log("Login disallowed due to invalid access token");
                return FAILED_INVALID_ACCESS_TOKEN;
            }
        }

        if (attempt.IsRepeated)
        {
            Warn(attempt, "Login disallowed: the same login came before");
            return FAILED_INVALID_ACCESS_TOKEN;
        }

        var mayEnterWithoutBroker = attempt.KeyData is { ForceAccessWithoutRabbitMQ: true };
        return IsBrokerDown && !mayEnterWithoutBroker ? FAILED_INVALID_ACCESS_TOKEN : null;
    }

    /// <summary>Reads the rest of the message, and checks that the services are ready to authenticate it.</summary>
    private static LoginResultCode? ReadSignIn(LoginAttempt attempt, LoginMessage message)
    {
        var config = ServerSystemConfig.Instance;
        try
        {
            attempt.ThirdPartyAuthData = ThirdPartyAuthData.Deserialise(
                attempt.Reader,
                config.expectedBundleIdIOS,
                config.expectedBundleIdOSX,
                SharedSystemConfig.Instance.googlePlayServerClientId
            );
        }
        catch (Exception exception)
        {
            Warn(attempt, $"Exception decoding third party auth data: {exception.Message}");
            return FAILED_THIRD_PARTY_AUTH_DESERIALISATION;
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

        if (NetworkServices.Instance.IsReadyForLogin())
            return null;
        Warn(attempt, "Cannot log in - network services are not ready yet!");
        return FAILED_NETWORK_SERVICES_DOWN;
    }
}
