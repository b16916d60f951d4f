namespace Tarvel.Infrastructure;

/// <summary>Finds the player behind a PUID, and caches the answers.</summary>
/// <remarks>A PUID that is not found is answered with (false, null) first, and with (true, null) for the next ten minutes.</remarks>
public sealed class PuidLookupServer : MonoSingleton<PuidLookupServer>
{
    private static readonly TimeSpan NotFoundLifetime = TimeSpan.FromMinutes(10);
    private static readonly Logger logger = Logging.GetLogger(typeof(PuidLookupServer));

    private readonly Dictionary<string, LimitedDictionary<string, CacheRecord<DisplayName?>>> recentDisplayNames = [];
    private readonly LimitedDictionary<string, CacheRecord<ProfileId?>> recentUserIds = [];

    public void LookupDisplayNameByPuid(string profileType, string? puid, Action<bool, DisplayName?> onComplete)
    {
        if (!recentDisplayNames.TryGetValue(profileType, out var cache))
            recentDisplayNames[profileType] = cache = [];
        Lookup(cache, puid, AskService, "No display name found", onComplete);

        void AskService(string normalisedPuid, Action<bool, DisplayName?> onAnswer)
        {
            if (NetworkServices.Instance.DisplayNameService is { } service)
                service.LookupDisplayNameByPuid(profileType, normalisedPuid, onAnswer);
            else
                onAnswer(false, null);
        }
    }

    public void LookupUserIdByPuid(string? puid, Action<bool, ProfileId?> onComplete)
    {
        Lookup(recentUserIds, puid, AskService, "No profile found", onComplete);

        static void AskService(string normalisedPuid, Action<bool, ProfileId?> onAnswer)
        {
            if (NetworkServices.Instance.AccountManagementService is { } service)
                service.LookupUserIdFromPuid(normalisedPuid, (success, id) => onAnswer(success, id is null ? null : ProfileId.ForUser(id)));
            else
                onAnswer(false, null);
        }
    }

    /// <summary>Drops the cached name, or the cached lack of one, of a player who has just chosen a name.</summary>
    public void ForgetDisplayName(string? puid)
    {
        foreach (var cache in recentDisplayNames.Values)
            cache.Remove(puid ?? "");
    }

    private void Lookup<T>(
        LimitedDictionary<string, CacheRecord<T?>> cache,
        string? typedPuid,
        Action<string, Action<bool, T?>> askService,
        string notFoundText,
        Action<bool, T?> onComplete
    )
    {
        if (PuidUtils.NormalisePuid(typedPuid) is not { Length: PuidUtils.PUID_CHARACTER_COUNT } puid)
        {
            onComplete(false, default);
            return;
        }

        var requestTime = Clock.UtcNow;
        if (cache.TryGetValue(puid, out var record) && (record.Item is not null || requestTime - record.CacheTime <= NotFoundLifetime))
        {
            onComplete(true, record.Item);
            return;
        }

        askService(
            puid,
            (success, answer) =>
            {
                if (this == null)
                    return;
                if (success && answer is null)
                    logger.Log($"PuidLookupServer: {notFoundText} for PUID: {PuidUtils.FormatPuid(puid)}");
                var item = success ? answer : default;
                cache.Add(puid, new CacheRecord<T?>(item, requestTime));
                onComplete(item is not null, item);
            }
        );
    }

    /// <param name="Item">Null if the lookup found nothing or failed.</param>
    private sealed record CacheRecord<T>(T Item, DateTimeOffset CacheTime);
}
