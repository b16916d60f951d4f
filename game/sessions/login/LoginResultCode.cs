/// <summary>How a login ended. The server sends the codes below 100; the client produces the others itself.</summary>
public enum LoginResultCode
{
    SUCCEEDED = 1,

    /// <summary>The login message was malformed, or the server failed unexpectedly.</summary>
    FAILED_UNKNOWN_ERROR = 2,
    FAILED_THIRD_PARTY_AUTH_DESERIALISATION = 3,
    FAILED_AUTH = 4,

    /// <summary>The player is logged in elsewhere, or their last session is still being saved.</summary>
    FAILED_PROFILE_ALREADY_LOCKED = 5,
    FAILED_PROFILE_LOAD = 6,
    FAILED_AUTH_NEEDS_REFRESH_TOKEN = 7,
    FAILED_NETWORK_SERVICES_DOWN = 8,

    /// <summary>The access key is unknown, expired or used, or the server has lost its message broker.</summary>
    FAILED_INVALID_ACCESS_TOKEN = 9,
    FAILED_INVALID_CLIENT_VERSION = 10,
    FAILED_SERVER_SHUTTING_DOWN = 11,

    /// <summary>A newer server build has written the profile.</summary>
    FAILED_NEWER_BUILD_VERSION = 12,
    FAILED_PROFILE_ORPHANED = 14,
    FAILED_SESSION_REJOIN = 15,
    FAILED_INVALID_APPLICATION_IDENTIFIER = 16,

    /// <summary>The player must choose between the profiles in <see cref="LoginResult.UserGameProfiles"/>.</summary>
    FAILED_MULTIPLE_PROFILES = 17,

    /// <summary>The player's choices did not settle every conflict.</summary>
    FAILED_INSUFFICIENT_INFORMATION_SUPPLIED = 18,

    FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS = 101,
    FAILED_CLIENT_LOAD_BALANCER_ERROR = 102,
    FAILED_CLIENT_NO_INTERNET = 103,
    FAILED_CLIENT_NETWORK_VERSION_MISMATCH = 104,
    FAILED_CLIENT_FAILED_TO_CONNECT = 105,
    FAILED_CLIENT_CONNECTION_TIMED_OUT = 106,
    FAILED_CLIENT_UNKNOWN_ERROR = 107,
    FAILED_CLIENT_SERVER_FULL = 108,
}

public static class LoginResultExt
{
    private const int LastServerCode = 100;

    public static LoginResult ToLoginResult(this LoginResultCode code) => new(code);

    public static bool IsFailure(this LoginResultCode code) => code != LoginResultCode.SUCCEEDED;

    public static bool IsClientErrorResponse(this LoginResultCode code) => (int)code > LastServerCode;

    /// <summary>False where trying again without the player's help would get the same answer.</summary>
    public static bool ShouldAutomaticallyRetry(this LoginResultCode code) =>
        code
            is not (
                LoginResultCode.SUCCEEDED
                or LoginResultCode.FAILED_AUTH
                or LoginResultCode.FAILED_INVALID_CLIENT_VERSION
                or LoginResultCode.FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS
                or LoginResultCode.FAILED_CLIENT_NO_INTERNET
            );
}
