using System.Net;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The error codes of the backend's method "auth".</summary>
public enum AuthServiceErrorCode
{
    FAILED = 0,
    FAILED_NO_USER_FOUND = 3,
    FAILED_MULTIPLE_PROFILES = 4,
    FAILED_INSUFFICIENT_PROFILES_SPECIFIED = 5,
}

/// <summary>The client of the backend's authentication service.</summary>
public sealed class NetworkAuthService(GameId gameId) : NetworkServiceConnection, AuthService
{
    /// <summary>The error codes of the backend's method "mergeAccounts".</summary>
    public enum MergeAccountsErrorCode
    {
        FAILED_INSUFFICIENT_PROFILES_SPECIFIED = 1,
        FAILED_COULD_NOT_ACQUIRE_LOCK = 2,
    }

    public void Auth(
        string deviceId,
        string deviceKey,
        ThirdPartyAuthData thirdPartyAuthData,
        IPAddress clientIp,
        IReadOnlyList<string>? conflictResolution,
        bool doNotCreateUser,
        Action<AuthResultData> authCallback
    )
    {
        var thirdPartyAuth = new JObject();
        thirdPartyAuthData.SerialiseToJson(thirdPartyAuth);
        var parameters = new JObject
        {
            ["deviceId"] = deviceId,
            ["deviceKey"] = deviceKey,
            ["gameId"] = (int)gameId,
            ["thirdPartyAuth"] = thirdPartyAuth,
            ["authIp"] = Convert.ToBase64String(clientIp.GetAddressBytes()),
            ["profilePuidsToKeep"] = conflictResolution is null ? null : new JArray(conflictResolution),
            ["doNotCreateUser"] = doNotCreateUser,
        };
        var request = new RpcRequest("auth", 3, parameters)
        {
            LogsShutdown = true,
            DescribeError = error => ToAuthResult(error) == AuthResult.FAILED ? Describe(error, (AuthServiceErrorCode)error.code) : null,
        };
        Request(request, ReadAuthResult, error => AuthResultData.Failure(ToAuthResult(error), ReadProfiles(error.data)), authCallback);
    }

    public void UpdateAccountLinks(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<LinkAccountReplyCode> onComplete
    )
    {
        var request = new RpcRequest("updateAccountLinks", 1, LinkParameters(deviceId, thirdPartyAuthType, thirdPartyAuthId, accountId))
        {
            DescribeError = error => Describe(error, error.code),
        };
        var wasConnected = IsConnected;
        Request(request, _ => LinkAccountReplyCode.Success, ReadError, onComplete);

        LinkAccountReplyCode ReadError(RpcError error) =>
            !wasConnected ? LinkAccountReplyCode.FailedNotConnectedToBackend
            : error.IsTimeout ? LinkAccountReplyCode.TimedOut
            : LinkAccountReplyCode.FailedUnknown;
    }

    public void LookupAllGamesForAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<GameProfileLookupResultData> onComplete
    )
    {
        var request = new RpcRequest("accountGameLookup", 1, LinkParameters(deviceId, thirdPartyAuthType, thirdPartyAuthId, accountId))
        {
            DescribeError = error => Describe(error, (AuthServiceErrorCode)error.code),
        };
        Request(
            request,
            result =>
                new(GameProfileLookupResult.SUCCEEDED, (bool?)result["autoMergePossible"] ?? false, ReadProfiles(result["gameProfiles"])),
            _ => new(GameProfileLookupResult.FAILED, CanBeAutoMerged: false, []),
            onComplete
        );
    }

    public void MergeAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        IReadOnlyList<string>? conflictResolution,
        string? writeKey,
        Action<MergeAccountResultData> onComplete
    )
    {
        var parameters = LinkParameters(deviceId, thirdPartyAuthType, thirdPartyAuthId, accountId);
        parameters["lockWriteKey"] = writeKey;
        parameters["profilePuidsToKeep"] = conflictResolution is null ? null : new JArray(conflictResolution);
        var request = new RpcRequest("mergeAccounts", 1, parameters)
        {
            LogsShutdown = true,
            DescribeError = error => ToMergeResult(error) == MergeAccountResult.FAILED ? Describe(error, error.code) : null,
        };
        Request(
            request,
            result => new(MergeAccountResult.SUCCEEDED, (string?)result["accountId"], []),
            error => new(ToMergeResult(error), AccountId: null, ReadProfiles(error.data)),
            onComplete
        );
    }

    public void LookupUsersByThirdParty(IEnumerable<ThirdPartyAuthId> thirdPartyIds, Action<IReadOnlyList<LookupUserData>> onResult)
    {
        var ids = thirdPartyIds.ToList();
        var parameters = new JObject
        {
            ["gameId"] = (int)gameId,
            ["thirdPartyIds"] = new JArray(ids.Select(id => new JObject { ["type"] = (int)id.Type, ["id"] = id.Id })),
        };
        var request = new RpcRequest("lookupUsersByThirdParty", 1, parameters)
        {
            DescribeError = error => $"AuthService: Error looking up user IDs for third party. Code: {error.code} Message: {error.message}",
        };
        Request(
            request,
            result => ((JArray)result).Select(ReadUser).ToList(),
            _ => LookupUserData.Failures(ids, LookupUserResult.FAILED_RETRYABLE),
            onResult
        );
    }

    private static JObject LinkParameters(string? deviceId, ThirdPartyAuthType type, string? thirdPartyAuthId, string? accountId) =>
        new()
        {
            ["deviceId"] = deviceId,
            ["thirdPartyAuthId"] = thirdPartyAuthId,
            ["thirdPartyAuthType"] = (int)type,
            ["accountId"] = accountId,
        };

    private static string Describe(RpcError error, object code) =>
        error.IsShuttingDown
            ? $"AuthService: Error merging. Code: {code} Message: {error.message}"
            : $"AuthService: Error authing. Code: {code} Message: {error.message}";

    private static AuthResult ToAuthResult(RpcError error) =>
        (AuthServiceErrorCode)error.code switch
        {
            AuthServiceErrorCode.FAILED_NO_USER_FOUND => AuthResult.FAILED_NO_PROFILE_FOUND,
            AuthServiceErrorCode.FAILED_MULTIPLE_PROFILES => AuthResult.FAILED_MULTIPLE_PROFILES,
            AuthServiceErrorCode.FAILED_INSUFFICIENT_PROFILES_SPECIFIED => AuthResult.FAILED_INSUFFICIENT_PROFILES_SPECIFIED,
            _ => AuthResult.FAILED,
        };

    private static MergeAccountResult ToMergeResult(RpcError error) =>
        (MergeAccountsErrorCode)error.code switch
        {
            MergeAccountsErrorCode.FAILED_INSUFFICIENT_PROFILES_SPECIFIED => MergeAccountResult.FAILED_INSUFFICIENT_PROFILES_SPECIFIED,
            MergeAccountsErrorCode.FAILED_COULD_NOT_ACQUIRE_LOCK => MergeAccountResult.FAILED_COULD_NOT_ACQUIRE_LOCK,
            _ => MergeAccountResult.FAILED,
        };

    private static AuthResultData ReadAuthResult(JToken result) =>
        new(
            AuthResult.SUCCEEDED,
            (bool?)result["newDevice"] ?? false,
            (bool?)result["newThirdParty"] ?? false,
            (bool?)result["newAccount"] ?? false,
            (bool?)result["newUser"] ?? false,
            (string?)result["accountId"],
            // Without this check, every player with such a reply would share one profile.
            (string?)result["userProfileId"]
                ?? throw new InvalidDataException("The reply names no user profile"),
            (string?)result["thirdPartyId"],
            GameProfilesToMerge: []
        );

    private static List<GameProfile> ReadProfiles(JToken? json) =>
        json is JArray profiles ? [.. profiles.OfType<JObject>().Select(GameProfile.FromJson)] : [];

    private static LookupUserData ReadUser(JToken json) =>
        new(
            (ThirdPartyAuthType)((int?)json["thirdPartyAuthType"] ?? 0),
            (string?)json["thirdPartyAuthId"],
            (LookupUserResult)((int?)json["status"] ?? 0),
            (string?)json["accountId"],
            (string?)json["userId"]
        );
}
