namespace Tarvel.Infrastructure;

/// <summary>
/// Finds the player behind a PUID. Only what was found is cached: a player who is unknown now may log in for the first time, or
/// choose a name, at any moment.
/// </summary>
public sealed class PuidLookupServer : MonoSingleton<PuidLookupServer>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(PuidLookupServer));

    private readonly Dictionary<string, LimitedDictionary<string, DisplayName?>> recentDisplayNames = [];
    private readonly LimitedDictionary<string, ProfileId?> recentUserIds = [];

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

    /// <summary>Drops the cached name of a player who has just chosen another.</summary>
    public void ForgetDisplayName(string? puid)
    {
        foreach (var cache in recentDisplayNames.Values)
            cache.Remove(puid ?? "");
    }

    private void Lookup<T>(
        LimitedDictionary<string, T?> cache,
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

        if (cache.TryGetValue(puid, out var known))
        {
            onComplete(true, known);
            return;
        }

        askService(
            puid,
            (success, answer) =>
            {
                if (this == null)
                    return;
                var isFound = success && answer is not null;
                if (isFound)
                    cache.Add(puid, answer);
                else if (success)
                    logger.Log($"PuidLookupServer: {notFoundText} for PUID: {PuidUtils.FormatPuid(puid)}");
                onComplete(isFound, isFound ? answer : default);
            }
        );
    }
}
