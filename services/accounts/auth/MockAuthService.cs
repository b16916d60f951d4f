using System.Net;

namespace Tarvel.Infrastructure;

/// <summary>Authentication without a backend: each device is an account and a user of its own, and nothing can be linked.</summary>
public sealed class MockAuthService : MockServiceConnection, AuthService
{
    private const string AccountPrefix = "Account_";

    public static string AccountIdOf(string userId) => AccountPrefix + userId;

    /// <summary>Returns null for an id that <see cref="AccountIdOf"/> did not make.</summary>
    public static string? UserIdOf(string? accountId) =>
        accountId is not null && accountId.StartsWith(AccountPrefix, StringComparison.Ordinal) ? accountId[AccountPrefix.Length..] : null;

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
        if (!DeviceKeyTable.VerifyOrRegister(deviceId, deviceKey))
        {
            authCallback(AuthResultData.Failure());
            return;
        }

        MockPuidUtils.AddPuidRecord(deviceId);
        authCallback(
            new AuthResultData(
                AuthResult.SUCCEEDED,
                NewDevice: true,
                NewThirdParty: true,
                NewAccount: true,
                NewUser: true,
                AccountId: AccountIdOf(deviceId),
                RootProfileId: deviceId,
                ThirdPartyAuthId: null,
                GameProfilesToMerge: []
            )
        );
    }

    public void UpdateAccountLinks(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<LinkAccountReplyCode> onComplete
    ) => onComplete(LinkAccountReplyCode.Success);

    public void LookupAllGamesForAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        Action<GameProfileLookupResultData> onComplete
    ) => onComplete(new GameProfileLookupResultData(GameProfileLookupResult.SUCCEEDED, CanBeAutoMerged: false, []));

    public void MergeAccounts(
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        IReadOnlyList<string>? conflictResolution,
        string? writeKey,
        Action<MergeAccountResultData> onComplete
    ) => onComplete(new MergeAccountResultData(MergeAccountResult.SUCCEEDED, accountId, []));

    public void LookupUsersByThirdParty(IEnumerable<ThirdPartyAuthId> thirdPartyIds, Action<IReadOnlyList<LookupUserData>> onResult) =>
        onResult(LookupUserData.Failures(thirdPartyIds, LookupUserResult.ACCOUNT_NOT_FOUND));
}
