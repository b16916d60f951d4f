namespace Tarvel.Infrastructure;

public enum AuthResult
{
    FAILED = 0,
    SUCCEEDED = 1,
    FAILED_NO_PROFILE_FOUND = 3,
    FAILED_MULTIPLE_PROFILES = 4,
    FAILED_INSUFFICIENT_PROFILES_SPECIFIED = 5,
}

/// <summary>Who a device is, and what this login had to create for it.</summary>
/// <param name="RootProfileId">The entry id of the account's user profile.</param>
/// <param name="GameProfilesToMerge">The profiles of all accounts involved in a conflict. Otherwise empty.</param>
public sealed record AuthResultData(
    AuthResult Result,
    bool NewDevice,
    bool NewThirdParty,
    bool NewAccount,
    bool NewUser,
    string? AccountId,
    string? RootProfileId,
    string? ThirdPartyAuthId,
    IReadOnlyList<GameProfile> GameProfilesToMerge
)
{
    public static AuthResultData Failure(AuthResult result = AuthResult.FAILED, IReadOnlyList<GameProfile>? gameProfilesToMerge = null) =>
        new(
            result,
            NewDevice: false,
            NewThirdParty: false,
            NewAccount: false,
            NewUser: false,
            AccountId: "",
            RootProfileId: "",
            ThirdPartyAuthId: null,
            gameProfilesToMerge ?? []
        );
}
