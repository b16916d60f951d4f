using System.Security.Cryptography;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Account management without a backend. Linking codes are kept in memory, events on disk.</summary>
public sealed partial class MockAccountManagementService : MockServiceConnection, AccountManagementService
{
    public const int TTL_SECONDS = 120;
    public const int CODE_LENGTH = 8;
    public const string CODE_ALLOWED_CHARS = "CFHJKMPRTWXY";

    /// <summary>By code type and code.</summary>
    private readonly MultiKeyDictionary<string, string, Claim> accountClaimCodes = [];

    /// <summary>The codes in memory, of which some may have expired since the last one was created.</summary>
    public int CodeCount => accountClaimCodes.Values.Sum(static codes => codes.Count);

    /// <summary>An account has one code of each type: a new one replaces the last.</summary>
    public void CreateAccountLinkingCode(
        string codeType,
        string accountId,
        Action<CreateAccountLinkingCodeReplyCode, string?, int> onComplete
    )
    {
        var now = Clock.RealTime;
        var codes = accountClaimCodes[codeType];
        codes.RemoveAll((_, claim) => claim.Expiry <= now || claim.AccountId == accountId);

        string code;
        do
        {
            code = RandomNumberGenerator.GetString(CODE_ALLOWED_CHARS, CODE_LENGTH);
        } while (!codes.TryAdd(code, new Claim(accountId, now + TTL_SECONDS)));
        onComplete(CreateAccountLinkingCodeReplyCode.Success, code, TTL_SECONDS);
    }

    /// <summary>A code can be consumed again until it expires, so that a player can repeat a link that failed.</summary>
    public void ConsumeAccountLinkingCode(string codeType, string claimCode, Action<ConsumeAccountLinkingCodeReplyCode, string?> onComplete)
    {
        if (accountClaimCodes.GetValueOrDefault(codeType)?.GetValueOrDefault(claimCode) is { } claim && Clock.RealTime < claim.Expiry)
            onComplete(ConsumeAccountLinkingCodeReplyCode.Success, claim.AccountId);
        else
            onComplete(ConsumeAccountLinkingCodeReplyCode.FailedNotFound, null);
    }

    public void LookupUserIdFromAccountId(string accountId, OnLookupOfUserIdFromAccountId onComplete) =>
        onComplete(success: true, MockAuthService.UserIdOf(accountId));

    public void LookupUserIdFromPuid(string puid, OnLookupOfUserIdFromPuid onComplete) =>
        onComplete(success: true, MockPuidUtils.GetPuidRecordByPuid(puid)?.profileId);

    public void LookupPuidFromUserId(string userId, OnLookupOfPuidFromUserId onComplete) =>
        onComplete(success: true, MockPuidUtils.GetPuidRecordByProfileId(userId)?.puid);

    public void SendEvent(string userId, string messageType, JObject? messageBody, OnSendEvent onComplete) =>
        onComplete(MessageDatabase.InsertEvent(userId, messageType, messageBody?.ToStringWithEmergencyLongQuoting(Formatting.None)));

    public void RetrieveEvents(string userId, long fromTimestamp, long? deleteToTimestamp, OnRetrieveEvents onComplete)
    {
        var messages = MessageDatabase.GetEventsForUser(userId, fromTimestamp).Select(ToMessage).ToArray();
        if (deleteToTimestamp is not null)
            MessageDatabase.DeleteEventsForUser(userId, deleteToTimestamp.Value);
        onComplete(success: true, messages);
    }

    private static AccountEventMessage ToMessage(EventRecord record) =>
        new(record.timestamp, record.messageType, record.messageBody is null ? null : Json.ParseObject(record.messageBody), record.uuid);

    /// <param name="Expiry">In <see cref="Clock.RealTime"/>.</param>
    private sealed record Claim(string AccountId, double Expiry);
}
