/// <summary>Serves linking codes, id lookups and account events from the mock.</summary>
public sealed class AccountManagementBackend() : BackendService(NetworkServiceType.ACCOUNT_MANAGEMENT)
{
    private const int NotStored = 1;

    private static AccountManagementService Service => Mocks.AccountManagementService!;

    protected override void MapMethods()
    {
        Request(
            "createAccountLinkingCode",
            version: 2,
            (RpcCall call, string codeType, string accountId) =>
                Service.CreateAccountLinkingCode(
                    codeType,
                    accountId,
                    (_, claimCode, ttlSeconds) => call.Reply(new { claimCode, ttlSeconds })
                )
        );
        Request(
            "consumeAccountLinkingCode",
            version: 2,
            (RpcCall call, string codeType, string claimCode) =>
                Service.ConsumeAccountLinkingCode(codeType, claimCode, (_, accountId) => call.Reply(new { accountId }))
        );
        Request("lookupUserIdFromAccountId", version: 1, (string accountId) => AccountLinks.FindUserOfAccount(accountId));
        Request(
            "lookupUserIdFromPuid",
            version: 1,
            (RpcCall call, string puid) => Service.LookupUserIdFromPuid(puid, (_, userId) => call.Reply(userId))
        );
        Request(
            "lookupPuidFromUserId",
            version: 1,
            (RpcCall call, string userId) => Service.LookupPuidFromUserId(userId, (_, puid) => call.Reply(puid))
        );
        Request("sendEvent", version: 1, SendEvent);
        Request("retrieveEventList", version: 1, RetrieveEvents);
    }

    private static void SendEvent(RpcCall call, string userId, JObject message) =>
        Service.SendEvent(
            userId,
            (string)message["type"]!,
            message["body"] as JObject,
            isStored =>
            {
                if (isStored)
                    call.Reply(new JObject());
                else
                    call.Fail(NotStored, "The event was not stored");
            }
        );

    private static void RetrieveEvents(RpcCall call, string userId, long fromTimestamp, long? deleteToTimestamp) =>
        Service.RetrieveEvents(
            userId,
            fromTimestamp,
            deleteToTimestamp,
            (_, messages) => call.Reply(new JArray(messages!.Select(static message => message.ToJson())))
        );
}
