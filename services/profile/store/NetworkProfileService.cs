using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's profile service. It records the block locks that it holds in the <see cref="LockManager"/>.</summary>
public sealed class NetworkProfileService : NetworkServiceConnection, ProfileService
{
    private const uint SaveTimeoutSeconds = 30;

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkProfileService));

    public void CreateProfile(
        string profileGroup,
        string? parentId,
        string? externalId,
        DisplayName? displayName,
        DisplayNameExternalSource externalSource,
        JObject? profile,
        Action<bool, ProfileId> onCreatedCallback
    )
    {
        var parameters = new JObject
        {
            ["profileType"] = profileGroup,
            ["parentId"] = parentId,
            ["externalId"] = externalId,
            ["blocks"] = profile?.DeepClone(),
        };
        if (displayName is not null)
        {
            parameters["displayNameBase"] = displayName.BaseName;
            parameters["displayNameSequenceId"] = displayName.SequenceId.ToString();
            parameters["displayNameExternalSourceId"] = (int)externalSource;
        }
        Request(
            CreateRequest("createProfile", 1, parameters, $"creating profile of type {profileGroup}"),
            result => (string?)result["profileId"] is { } entryId ? new ProfileId(profileGroup, entryId) : ProfileId.InvalidId,
            _ => ProfileId.InvalidId,
            id => onCreatedCallback(id != ProfileId.InvalidId, id)
        );
    }

    public void GetProfileByExternalId(
        string profileGroup,
        string externalId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JObject?> onFetchedCallback
    )
    {
        var blockIds = Profile.BlockNames(blockTypes);
        var parameters = new JObject
        {
            ["profileType"] = profileGroup,
            ["externalId"] = externalId,
            ["blockIds"] = new JArray(blockIds),
            ["watchProfileBlocks"] = onProfileBlockChanged is not null,
        };
        Request(
            CreateRequest("getProfileByExternalId", 1, parameters, $"loading profile by externalId {externalId}"),
            result => (JObject)result is { HasValues: true } profile ? profile : null,
            _ => null,
            profile =>
            {
                onFetchedCallback(profile is not null, profile);
                Watch(profileGroup, profile is null ? [] : [profile], blockIds, onProfileBlockChanged);
            }
        );
    }

    public void GetProfilesByParentIdAndGameId(
        string profileGroup,
        string parentId,
        GameId? gameId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JArray?> onFetchedCallback
    )
    {
        var blockIds = Profile.BlockNames(blockTypes);
        var parameters = new JObject
        {
            ["profileType"] = profileGroup,
            ["parentId"] = parentId,
            ["gameId"] = (int?)gameId,
            ["blockIds"] = new JArray(blockIds),
            ["watchProfileBlocks"] = onProfileBlockChanged is not null,
        };
        Request<JArray?>(
            CreateRequest("getProfilesByParent", 1, parameters, $"loading profile by parentId {parentId}"),
            result => (JArray)result,
            _ => null,
            profiles =>
            {
                onFetchedCallback(profiles is not null, profiles);
                Watch(profileGroup, profiles?.OfType<JObject>() ?? [], blockIds, onProfileBlockChanged);
            }
        );
    }

    public void LockAndLoadProfiles(IEnumerable<LockAndLoadBlockRequest> requestItems, LockAndLoadCallback onFetchedCallback)
    {
        var requests = requestItems.ToList();
        if (!IsConnected || !requests.All(AvoidOwnLock))
        {
            onFetchedCallback(false, null, null);
            return;
        }

        var parameters = new JObject { ["profiles"] = new JArray(requests.Select(request => request.ToJSON())) };
        Request(CreateRequest("lockAndLoadProfiles", 2, parameters, "locking/loading profile blocks"), ReadOrUnlock, _ => null, Answer);

        void Answer(List<LockAndLoadProfileResult>? profiles)
        {
            if (profiles is null)
            {
                onFetchedCallback(false, null, null);
                return;
            }

            onFetchedCallback(
                true,
                LockAndLoadProfileResult.GroupByType(profiles),
                () => SaveAndUnlockProfiles(profiles.Select(profile => profile.CreateUnlockRequest()), null)
            );
            foreach (var request in requests)
                ProfileWatchService.Instance.WatchProfile(request.profileId, request.blockId, request.onProfileBlockChanged);
        }
    }

    public void SaveAndUnlockProfiles(IEnumerable<SaveAndUnlockProfileRequest> requestItems, Action<bool>? onUpdatedCallback)
    {
        var profiles = requestItems.ToList();
        var parameters = new JObject { ["profiles"] = new JArray(profiles.Select(profile => profile.ToJSON())) };
        var request = CreateRequest("saveAndUnlockProfile", 2, parameters, "saving/unlocking profile blocks");
        Request(request with { TimeoutSeconds = SaveTimeoutSeconds }, result => (bool)result, ReadError, Answer);

        bool ReadError(RpcError error)
        {
            foreach (var profile in profiles)
                profile.HasLostLocks = error.code == (int)OrphanProfileResponseCode.FailedToObtainLock;
            return false;
        }

        void Answer(bool success)
        {
            // After a failed save this server goes on claiming the locks, so that the backend keeps them for the next attempt.
            foreach (var profile in profiles.Where(profile => success || !profile.WritesAnything))
            {
                foreach (var block in profile.Values.Where(block => block.unlock))
                    LockManager.Instance.UnregisterLock(profile.GetBlockLockId(block), block.writeKey);
            }
            onUpdatedCallback?.Invoke(success);
        }
    }

    public void UpdateProfileParentId(ProfileId profileId, string parentId, string? writeKey, Action<bool>? onUpdatedCallback) =>
        UpdateField("updateProfileParentId", profileId, "parentId", parentId, writeKey, onUpdatedCallback);

    public void UpdateProfileExternalId(ProfileId profileId, string externalId, string? writeKey, Action<bool>? onUpdatedCallback) =>
        UpdateField("updateProfileExternalId", profileId, "externalId", externalId, writeKey, onUpdatedCallback);

    public void UnwatchProfileBlocks(IEnumerable<UnwatchProfileBlockRequest> requestItems) =>
        Notify("unwatchProfileBlocks", 1, new JArray(requestItems.Select(request => request.ToJSON())));

    public void OrphanProfile(ProfileId profileId, Action<OrphanProfileResponseCode>? onResult) =>
        Request(
            CreateRequest("orphanProfile", 1, ToParameters(profileId), "orphaning profile"),
            result => (bool)result ? OrphanProfileResponseCode.Success : OrphanProfileResponseCode.InternalError,
            error =>
                error.IsNotConnected ? OrphanProfileResponseCode.NotConnected
                : error.code == (int)OrphanProfileResponseCode.Success ? OrphanProfileResponseCode.InternalError
                : (OrphanProfileResponseCode)error.code,
            onResult
        );

    private static RpcRequest CreateRequest(string method, int version, JObject parameters, string activity) =>
        new(method, version, parameters) { DescribeError = error => $"ProfileService: Error {activity}. Error: {error}" };

    private static JObject ToParameters(ProfileId profileId) =>
        new() { ["profileType"] = profileId.group, ["profileId"] = profileId.entryId };

    private static void Watch(string profileGroup, IEnumerable<JObject> profiles, List<string?> blockIds, ProfileBlockChanged? callback)
    {
        foreach (var profile in profiles)
        {
            foreach (var blockId in blockIds)
                ProfileWatchService.Instance.WatchProfile(new ProfileId(profileGroup, (string?)profile["profileId"]), blockId!, callback);
        }
    }

    /// <summary>Makes a request read-only if this server holds its lock already. Returns false if the lock is required.</summary>
    private static bool AvoidOwnLock(LockAndLoadBlockRequest request)
    {
        if (!request.LockForWrite || !LockManager.Instance.IsLockHeld(request.GetLockId()))
            return true;
        if (request.writeLockRequired)
        {
            logger.Log($"Already had a lock on a requested profile elsewhere: {request.GetLockId()}");
            return false;
        }
        request.RemoveWriteLock();
        return true;
    }

    /// <summary>Finds the write keys in a reply of any shape.</summary>
    private static IEnumerable<SaveAndUnlockProfileRequest> FindGrantedLocks(JToken result)
    {
        foreach (var type in Members((result as JObject)?["profiles"]))
        {
            foreach (var profile in Members(type.Value))
            {
                var request = new SaveAndUnlockProfileRequest(new ProfileId(type.Name, profile.Name));
                foreach (var block in Members((profile.Value as JObject)?["blocks"]))
                {
                    if ((block.Value as JObject)?["writeKey"] is JValue { Value: string writeKey })
                        request[block.Name] = SaveAndUnlockBlockRequest.UnlockOnly(block.Name, writeKey);
                }
                yield return request;
            }
        }

        static IEnumerable<JProperty> Members(JToken? json) => (json as JObject)?.Properties() ?? [];
    }

    /// <summary>Reads a lock-and-load reply and records its locks. If it is unreadable, gives back whatever it granted and throws.</summary>
    private List<LockAndLoadProfileResult>? ReadOrUnlock(JToken result)
    {
        try
        {
            var profiles = (
                from type in ((JObject)result["profiles"]!).Properties()
                from profile in ((JObject)type.Value).Properties()
                select new LockAndLoadProfileResult(new ProfileId(type.Name, profile.Name), (JObject)profile.Value)
            ).ToList();
            foreach (var profile in profiles)
            {
                foreach (var block in profile.Values.Where(block => block.writeKey is not null))
                    LockManager.Instance.RegisterLock(profile.profileId.BlockKey(block.blockId), block.writeKey!);
            }
            return profiles;
        }
        catch
        {
            SaveAndUnlockProfiles(FindGrantedLocks(result), null);
            throw;
        }
    }

    private void UpdateField(string method, ProfileId profileId, string field, string value, string? writeKey, Action<bool>? callback)
    {
        var parameters = ToParameters(profileId);
        parameters[field] = value;
        parameters["writeKey"] = writeKey;
        Request(CreateRequest(method, 1, parameters, $"updating profile {field}"), result => (bool)result, _ => false, callback);
    }
}
