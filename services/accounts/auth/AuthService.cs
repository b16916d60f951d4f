using System.Net;

namespace Tarvel.Infrastructure;

/// <summary>Maps devices and platform sign-ins to accounts and user profiles. Every operation calls back exactly once.</summary>
public interface AuthService : ServiceConnection
{
    /// <summary>Checks a device's key and finds its user, who is created if the device is new.</summary>
    /// <param name="conflictResolution">The PUIDs of the profiles that the player chose to keep after a conflict.</param>
    void Auth(
        string deviceId,
        string deviceKey,
        ThirdPartyAuthData thirdPartyAuthData,
        IPAddress clientIp,
        IReadOnlyList<string>? conflictResolution,
        bool doNotCreateUser,
        Action<AuthResultData> authCallback
    );

    /// <summary>Links a device and its platform account to an account.</summary>
    void UpdateAccountLinks(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<LinkAccountReplyCode> onComplete
    );

    /// <summary>Lists the game profiles of the device's account and of another account.</summary>
    void LookupAllGamesForAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<GameProfileLookupResultData> onComplete
    );

    /// <param name="writeKey">The key of the caller's profile lock.</param>
    void MergeAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        IReadOnlyList<string>? conflictResolution,
        string? writeKey,
        Action<MergeAccountResultData> onComplete
    );

    /// <summary>Answers with one record for each id.</summary>
    void LookupUsersByThirdParty(IEnumerable<ThirdPartyAuthId> thirdPartyIds, Action<IReadOnlyList<LookupUserData>> onResult);
}
