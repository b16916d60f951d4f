using System.Net;

/// <summary>Serves authentication from the mock: each device is an account of its own.</summary>
public sealed class AuthBackend() : BackendService(NetworkServiceType.AUTH)
{
    private static AuthService Service => Mocks.AuthService!;

    protected override void MapMethods()
    {
        Request("auth", version: 3, Auth);
        Request("updateAccountLinks", version: 1, UpdateAccountLinks);
        Request("accountGameLookup", version: 1, LookUpGames);
        Request("mergeAccounts", version: 1, MergeAccounts);
        Request("lookupUsersByThirdParty", version: 1, LookUpUsers);
    }

    private static void Auth(
        RpcCall call,
        string deviceId,
        string deviceKey,
        byte[] authIp,
        List<string>? profilePuidsToKeep,
        bool doNotCreateUser
    )
    {
        // The device id becomes the profile id. With a separator in it, its lock could be the lock of someone else's block.
        if (deviceId.Contains(LockManager.LOCK_KEY_SEPARATOR))
            Answer(AuthResultData.Failure());
        else
            Service.Auth(deviceId, deviceKey, new ThirdPartyAuthData(), new IPAddress(authIp), profilePuidsToKeep, doNotCreateUser, Answer);

        void Answer(AuthResultData result)
        {
            if (result.Result != AuthResult.SUCCEEDED)
            {
                // AuthServiceErrorCode has the same numbers.
                call.Fail((int)result.Result, "The device was not authenticated", ToJson(result.GameProfilesToMerge));
                return;
            }

            call.Reply(
                new
                {
                    newDevice = result.NewDevice,
                    newThirdParty = result.NewThirdParty,
                    newAccount = result.NewAccount,
                    newUser = result.NewUser,
                    accountId = result.AccountId,
                    userProfileId = result.RootProfileId,
                    thirdPartyId = result.ThirdPartyAuthId,
                }
            );
        }
    }

    private static void UpdateAccountLinks(
        RpcCall call,
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId
    ) => Service.UpdateAccountLinks(deviceId, thirdPartyAuthType, thirdPartyAuthId, accountId, _ => call.Reply(new JObject()));

    private static void LookUpGames(
        RpcCall call,
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId
    ) =>
        Service.LookupAllGamesForAccounts(
            deviceId,
            thirdPartyAuthType,
            thirdPartyAuthId,
            accountId,
            result => call.Reply(new { gameProfiles = ToJson(result.GameProfiles), autoMergePossible = result.CanBeAutoMerged })
        );

    private static void MergeAccounts(
        RpcCall call,
        string? deviceId,
        ThirdPartyAuthType thirdPartyAuthType,
        string? thirdPartyAuthId,
        string? accountId,
        string? lockWriteKey,
        List<string>? profilePuidsToKeep
    ) =>
        Service.MergeAccounts(
            deviceId,
            thirdPartyAuthType,
            thirdPartyAuthId,
            accountId,
            profilePuidsToKeep,
            lockWriteKey,
            result => call.Reply(new { accountId = result.AccountId })
        );

    private static void LookUpUsers(RpcCall call, JArray thirdPartyIds) =>
        Service.LookupUsersByThirdParty(
            thirdPartyIds.Select(id => new ThirdPartyAuthId((ThirdPartyAuthType)(int)id["type"]!, (string?)id["id"])),
            users => call.Reply(new JArray(users.Select(ToJson)))
        );

    private static JArray ToJson(IReadOnlyList<GameProfile> profiles) => new(profiles.Select(profile => profile.ToJson()));

    private static JObject ToJson(LookupUserData user) =>
        new()
        {
            ["thirdPartyAuthType"] = (int)user.ThirdPartyAuthType,
            ["thirdPartyAuthId"] = user.ThirdPartyAuthId,
            ["status"] = (int)user.Result,
            ["accountId"] = user.AccountId,
            ["userId"] = user.UserId,
        };
}
