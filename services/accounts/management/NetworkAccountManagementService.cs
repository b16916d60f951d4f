using Newtonsoft.Json.Linq;
using ConsumeCode = Tarvel.Infrastructure.ConsumeAccountLinkingCodeReplyCode;
using CreateCode = Tarvel.Infrastructure.CreateAccountLinkingCodeReplyCode;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's account management service.</summary>
public sealed class NetworkAccountManagementService(GameId gameId) : NetworkServiceConnection, AccountManagementService
{
    public void CreateAccountLinkingCode(string codeType, string accountId, Action<CreateCode, string?, int> onComplete)
    {
        var parameters = new JObject { ["codeType"] = codeType, ["accountId"] = accountId };
        var failure = IsConnected ? CreateCode.FailedUnknown : CreateCode.FailedNotConnectedToBackend;
        Request(
            CreateRequest("createAccountLinkingCode", version: 2, parameters, "Error creating account linking code"),
            result => new CreateAccountLinkingCodeReply(CreateCode.Success, (string?)result["claimCode"], (int)result["ttlSeconds"]!),
            error => new CreateAccountLinkingCodeReply(error.IsTimeout ? CreateCode.TimedOut : failure),
            reply => onComplete(reply.Result, reply.ClaimCode, reply.TtlSeconds)
        );
    }

    public void ConsumeAccountLinkingCode(string codeType, string claimCode, Action<ConsumeCode, string?> onComplete)
    {
        var parameters = new JObject { ["codeType"] = codeType, ["claimCode"] = claimCode };
        var failure = IsConnected ? ConsumeCode.FailedUnknown : ConsumeCode.FailedNotConnectedToBackend;
        Request<(ConsumeCode Result, string? AccountId)>(
            CreateRequest("consumeAccountLinkingCode", version: 2, parameters, "Error consuming account linking code"),
            result => (string?)result["accountId"] is { } accountId ? (ConsumeCode.Success, accountId) : (ConsumeCode.FailedNotFound, null),
            error => (error.IsTimeout ? ConsumeCode.TimedOut : failure, null),
            reply => onComplete(reply.Result, reply.AccountId)
        );
    }

    public void LookupUserIdFromAccountId(string accountId, OnLookupOfUserIdFromAccountId onComplete) =>
        LookUp("lookupUserIdFromAccountId", "accountId", accountId, "Error looking up user ID from account ID", onComplete.Invoke);

    public void LookupUserIdFromPuid(string puid, OnLookupOfUserIdFromPuid onComplete) =>
        LookUp("lookupUserIdFromPuid", "puid", puid, "Error looking up user ID from PUID", onComplete.Invoke);

    public void LookupPuidFromUserId(string userId, OnLookupOfPuidFromUserId onComplete) =>
        LookUp("lookupPuidFromUserId", "userId", userId, "Error looking up PUID from user ID", onComplete.Invoke);

    public void SendEvent(string userId, string messageType, JObject? messageBody, OnSendEvent onComplete)
    {
        var parameters = CreateParameters("userId", userId);
        parameters["message"] = new JObject { ["type"] = messageType, ["body"] = messageBody?.DeepClone() };
        Request(
            CreateRequest("sendEvent", version: 1, parameters, "Error sending event to user"),
            _ => true,
            _ => false,
            onComplete.Invoke
        );
    }

    public void RetrieveEvents(string userId, long fromTimestamp, long? deleteToTimestamp, OnRetrieveEvents onComplete)
    {
        var parameters = CreateParameters("userId", userId);
        parameters["fromTimestamp"] = fromTimestamp;
        if (deleteToTimestamp is not null)
            parameters["deleteToTimestamp"] = deleteToTimestamp;
        Request<AccountEventMessage[]?>(
            CreateRequest("retrieveEventList", version: 1, parameters, "Error retrieving events for user"),
            result => [.. ((JArray)result).Select(AccountEventMessage.FromJson)],
            _ => null,
            messages => onComplete(success: messages is not null, messages)
        );
    }

    private static RpcRequest CreateRequest(string method, int version, JObject parameters, string errorText) =>
        new(method, version, parameters)
        {
            DescribeError = error => $"AccountManagementService: {errorText}. Code: {error.code}, message: {error.message}",
        };

    private JObject CreateParameters(string idName, string id) => new() { [idName] = id, ["gameId"] = (int)gameId };

    private void LookUp(string method, string idName, string id, string errorText, Action<bool, string?> onComplete) =>
        Request<(bool Success, string? Id)>(
            CreateRequest(method, version: 1, CreateParameters(idName, id), errorText),
            result => (true, (string?)result),
            _ => (false, null),
            answer => onComplete(answer.Success, answer.Id)
        );
}
