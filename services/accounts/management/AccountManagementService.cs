namespace Tarvel.Infrastructure;

/// <summary>Maps the ids of players to each other. Every operation calls back exactly once.</summary>
public interface AccountManagementService : ServiceConnection
{
    /// <summary>Finds the entry id of a user profile. Answers (true, null) if nobody has the PUID.</summary>
    void LookupUserIdFromPuid(string puid, Action<bool, string?> onComplete);
}
