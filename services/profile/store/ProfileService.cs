using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Called when a watched block was saved, with the JSON text of its new data.</summary>
public delegate void ProfileBlockChanged(ProfileId profileId, string blockId, string blockData);

/// <param name="results">The profiles by type name and id. Null on failure.</param>
/// <param name="autoUnlock">Unlocks every returned block without saving. Null on failure.</param>
public delegate void LockAndLoadCallback(
    bool success,
    Dictionary<string, Dictionary<ProfileId, LockAndLoadProfileResult>>? results,
    Action? autoUnlock
);

public enum OrphanProfileResponseCode
{
    NotConnected = -1,
    Success = 0,
    InternalError = 1,
    InvalidRequest = 2,
    NotReadyYet = 3,
    FailedToObtainLock = 4,
}

/// <summary>Stores profiles as named, versioned JSON blocks. Every operation calls back exactly once, on the main thread.</summary>
/// <remarks>A block is written only by the holder of its lock, who proves that with the write key from <see cref="LockAndLoadProfiles"/>.</remarks>
public interface ProfileService : ServiceConnection
{
    /// <param name="profile">The first blocks by name, each an object with "version" and "data".</param>
    void CreateProfile(
        string profileGroup,
        string? parentId,
        string? externalId,
        DisplayName? displayName,
        DisplayNameExternalSource externalSource,
        JObject? profile,
        Action<bool, ProfileId> onCreatedCallback
    );

    /// <summary>Answers with "profileId", "parentId", "externalId", "displayName" and "blocks", or (false, null) if there is no such profile.</summary>
    void GetProfileByExternalId(
        string profileGroup,
        string externalId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JObject?> onFetchedCallback
    );

    /// <summary>Answers with an array of objects like that of <see cref="GetProfileByExternalId"/>.</summary>
    void GetProfilesByParentId(
        string profileGroup,
        string parentId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JArray?> onFetchedCallback
    ) => GetProfilesByParentIdAndGameId(profileGroup, parentId, gameId: null, blockTypes, onProfileBlockChanged, onFetchedCallback);

    void GetProfilesByParentIdAndGameId(
        string profileGroup,
        string parentId,
        GameId? gameId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JArray?> onFetchedCallback
    );

    /// <summary>Loads blocks and takes their locks. If a required lock is taken, the whole call fails and holds no lock.</summary>
    void LockAndLoadProfiles(IEnumerable<LockAndLoadBlockRequest> requestItems, LockAndLoadCallback onFetchedCallback);

    /// <summary>Reports true only if everything was written. A block whose write failed stays locked, so that the save can be repeated.</summary>
    void SaveAndUnlockProfiles(IEnumerable<SaveAndUnlockProfileRequest> requestItems, Action<bool>? onUpdatedCallback);

    /// <param name="writeKey">The key of the profile lock.</param>
    void UpdateProfileParentId(ProfileId profileId, string parentId, string? writeKey, Action<bool>? onUpdatedCallback);

    /// <param name="writeKey">The key of the profile lock.</param>
    void UpdateProfileExternalId(ProfileId profileId, string externalId, string? writeKey, Action<bool>? onUpdatedCallback);

    /// <summary>Tells the service to stop reporting changes of these blocks. There is no answer.</summary>
    void UnwatchProfileBlocks(IEnumerable<UnwatchProfileBlockRequest> requestItems);

    /// <summary>Removes a profile's parent and external id, so that no lookup finds it any more.</summary>
    void OrphanProfile(ProfileId profileId, Action<OrphanProfileResponseCode>? onResult);
}
