namespace Tarvel.Infrastructure;

public enum LookupUserResult
{
    SUCCESS,
    ERROR,
    FAILED_RETRYABLE,
    ACCOUNT_NOT_FOUND,
    USER_NOT_FOUND,
}

/// <summary>The player behind a platform account.</summary>
public sealed record LookupUserData(
    ThirdPartyAuthType ThirdPartyAuthType,
    string? ThirdPartyAuthId,
    LookupUserResult Result,
    string? AccountId,
    string? UserId
)
{
    public static List<LookupUserData> Failures(IEnumerable<ThirdPartyAuthId> ids, LookupUserResult result) =>
        [.. ids.Select(id => new LookupUserData(id.Type, id.Id, result, AccountId: null, UserId: null))];
}
