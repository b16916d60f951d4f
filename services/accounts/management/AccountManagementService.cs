using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

public delegate void OnLookupOfUserIdFromAccountId(bool success, string? userId);

public delegate void OnLookupOfUserIdFromPuid(bool success, string? userId);

public delegate void OnLookupOfPuidFromUserId(bool success, string? puid);

public delegate void OnSendEvent(bool success);

/// <param name="messages">Oldest first. Null after a failure.</param>
public delegate void OnRetrieveEvents(bool success, AccountEventMessage[]? messages);

/// <summary>
/// Keeps linking codes and the events that wait for players, and maps their ids to each other. Account ids and user ids
/// are entry ids of profiles. Every operation calls back exactly once; a lookup that finds nobody answers (true, null).
/// </summary>
public interface AccountManagementService : ServiceConnection
{
    /// <summary>Calls back with the result, the code, and its lifetime in seconds. Whoever has the code can take over the account.</summary>
    void CreateAccountLinkingCode(string codeType, string accountId, Action<CreateAccountLinkingCodeReplyCode, string?, int> onComplete);

    /// <summary>Calls back with the result and the account that created the code.</summary>
    void ConsumeAccountLinkingCode(string codeType, string claimCode, Action<ConsumeAccountLinkingCodeReplyCode, string?> onComplete);

    void LookupUserIdFromAccountId(string accountId, OnLookupOfUserIdFromAccountId onComplete);

    void LookupUserIdFromPuid(string puid, OnLookupOfUserIdFromPuid onComplete);

    void LookupPuidFromUserId(string userId, OnLookupOfPuidFromUserId onComplete);

    /// <summary>Leaves an event that the user's <see cref="AccountEventDispatcherServer"/> handles at their next login.</summary>
    void SendEvent(string userId, string messageType, JObject? messageBody, OnSendEvent onComplete);

    /// <summary>Reads the events at or after one time, and then deletes those at or before another. Both are Unix milliseconds.</summary>
    void RetrieveEvents(string userId, long fromTimestamp, long? deleteToTimestamp, OnRetrieveEvents onComplete);
}
