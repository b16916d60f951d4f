namespace Tarvel.Infrastructure;

/// <summary>Reports a name that was asked for. A failure with <c>Valid</c> means that the service failed.</summary>
public delegate void DisplayNameCallback(bool success, DisplayName.ValidationResult validationResult, DisplayName? displayName);

/// <summary>Hands out display names and looks them up. Every operation calls back exactly once.</summary>
public interface DisplayNameService : ServiceConnection
{
    /// <summary>Reserves the next sequence id for a base name, without giving the name to a profile.</summary>
    void CreateDisplayName(
        string displayNameSpace,
        string? desiredDisplayName,
        DisplayNameExternalSource externalSource,
        DisplayNameCallback onDisplayNameCreated
    );

    /// <summary>Gives a finished name to a profile. Only the mock supports this.</summary>
    void SetDisplayName(
        ProfileId profileId,
        DisplayName displayName,
        DisplayNameExternalSource externalSource,
        Action<bool, DisplayName?> onDisplayNameSet
    );

    /// <summary>Validates a base name and gives it to a profile with the next sequence id.</summary>
    /// <param name="writeKey">The key of the profile lock.</param>
    void SetDisplayName(
        string displayNameSpace,
        ProfileId profileId,
        string? writeKey,
        string? desiredDisplayName,
        DisplayNameExternalSource externalSource,
        DisplayNameCallback onDisplayNameSet
    );

    /// <summary>Answers (true, null) for a profile without a name.</summary>
    void LookupDisplayName(ProfileId profileId, Action<bool, DisplayNameAndExternalSource?> onDisplayNameLookedUp);

    /// <summary>Answers by entry id. A profile without a name is left out or null.</summary>
    void LookupDisplayNames(
        string profileType,
        IEnumerable<string> profileIds,
        Action<Dictionary<string, DisplayNameAndExternalSource?>> onDisplayNamesLookedUp
    );

    /// <summary>A profile without a name maps to null. If the service fails, the answer is empty.</summary>
    void LookupDisplayNames(
        IEnumerable<ProfileId> profileIds,
        Action<Dictionary<ProfileId, DisplayNameAndExternalSource?>> onDisplayNamesLookedUp
    );

    /// <summary>Answers (true, null) for a player without a name.</summary>
    void LookupDisplayNameByPuid(string profileType, string puid, Action<bool, DisplayName?> onDisplayNameLookedUp);

    void LookupDisplayNameByAccountId(string? accountId, Action<bool, DisplayName?> onDisplayNameLookedUp);

    /// <summary>Finds the entry id of the profile that has a name. Answers (true, null) if nobody has it.</summary>
    void LookupProfileId(string profileType, DisplayName displayName, Action<bool, string?> onProfileIdLookedUp);
}
