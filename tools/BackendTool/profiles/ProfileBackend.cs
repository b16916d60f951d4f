/*
 * Translates the JSON calls of game servers into calls on the profile store, and its results back
 * into JSON. MapMethods binds each call to a handler. Loading and saving take block locks in the
 * name of the calling server: they set the store's ProfileBlockLocks, which all servers' calls
 * share, just before they use it, and run the store call in a lock transaction. Changes to a
 * profile's own fields depend on the lock on the whole profile, which LockBackend checks. Servers
 * that ask to watch blocks are registered in BlockWatchers, which reports later saves to them.
 */
using Newtonsoft.Json;

/// <summary>Serves profiles from the embedded store, with the block locks of <see cref="BackendLocks"/>.</summary>
public sealed class ProfileBackend() : BackendService(NetworkServiceType.PROFILE)
{
    private const int InternalError = (int)OrphanProfileResponseCode.InternalError;

    private BlockWatchers watchers = null!;

    private static DocStoreProfileService Store => (DocStoreProfileService)Mocks.ProfileService!;

    /// <summary>
    /// Looked up at each use, because LockBackend sets its Locks in its own MapMethods, which need
    /// not have run when this service is created.
    /// </summary>
    private LockBackend LockService => Backend.Get<LockBackend>();

    private BackendLocks Locks => LockService.Locks;

    protected override void MapMethods()
    {
        // Has to be set before a handler runs, as loads and unwatch calls use it.
        watchers = new BlockWatchers(Backend.Servers);
        Request("createProfile", version: 1, CreateProfile);
        Request("getProfileByExternalId", version: 1, GetByExternalId);
        Request("getProfilesByParent", version: 1, GetByParent);
        Request("lockAndLoadProfiles", version: 2, LockAndLoad);
        Request("saveAndUnlockProfile", version: 2, SaveAndUnlock);
        Request(
            "updateProfileParentId",
            version: 1,
            (RpcCall call, string parentId, string? writeKey) =>
                UpdateIfAllowed(call, writeKey, (id, done) => Store.UpdateProfileParentId(id, parentId, writeKey, done))
        );
        Request(
            "updateProfileExternalId",
            version: 1,
            (RpcCall call, string externalId, string? writeKey) =>
                UpdateIfAllowed(call, writeKey, (id, done) => Store.UpdateProfileExternalId(id, externalId, writeKey, done))
        );
        Request("orphanProfile", version: 1, Orphan);
        Notification("unwatchProfileBlocks", version: 1, Unwatch);
    }

    /// <summary>
    /// A missing field becomes null instead of an exception.
    /// </summary>
    private static ProfileId ReadId(JToken json) => new((string?)json["profileType"], (string?)json["profileId"]);

    private static SaveAndUnlockProfileRequest ReadSaveRequest(JToken json)
    {
        var request = new SaveAndUnlockProfileRequest(
            ReadId(json),
            (string?)json["writeKey"],
            (string?)json["parentId"],
            (string?)json["externalId"],
            (string?)json["buildVersion"]
        );
        foreach (var block in json["blocks"]!)
        {
            var blockId = (string)block["blockId"]!;
            // A block without a data object, such as one that is just unlocked, gets null data and
            // version 0. With {"version":3,"data":{"a":1}} the version is 3 and the data is the
            // compact text {"a":1}, the form that RemoveRepeatedSaves compares with the stored
            // text.
            var envelope = block["blockData"] as JObject;
            var data = envelope?["data"]?.ToString(Formatting.None);
            var version = (int?)envelope?["version"] ?? 0;
            request[blockId] = new(blockId, (string?)block["writeKey"], version, data, (bool)block["unlock"]!, (bool)block["save"]!);
        }
        return request;
    }

    private static JObject ToJson(LockAndLoadProfileResult profile) =>
        new()
        {
            ["parentId"] = profile.parentId,
            ["externalId"] = profile.externalId,
            ["displayNameBase"] = profile.displayName?.BaseName,
            ["displayNameSeq"] = profile.displayName?.SequenceId,
            ["displayNameExternalSource"] = (int)profile.displayNameExternalSource,
            ["puid"] = profile.puid,
            ["buildVersion"] = profile.buildVersion,
            ["blocks"] = new JObject(profile.Values.Select(block => new JProperty(block.blockId, ToJson(block)))),
        };

    /// <summary>
    /// A block without data is sent as a null blockData, not as an envelope with a version, so the
    /// server can tell the two apart.
    /// </summary>
    private static JObject ToJson(LockAndLoadBlockResult block) =>
        new()
        {
            ["blockData"] = block.blockData is null ? null : new JObject { ["version"] = block.blockVersion, ["data"] = block.blockData },
            ["obtainLockResult"] = block.obtainLockResult,
            ["writeKey"] = block.writeKey,
        };

    /// <summary>The store answers inside the call, because its name service is a mock too.</summary>
    private static List<LockAndLoadProfileResult>? Load(IEnumerable<LockAndLoadBlockRequest> requests)
    {
        List<LockAndLoadProfileResult>? profiles = null;
        // Flattens the results, which are grouped by type and then by profile, into one list. A
        // null result stays null, which LockAndLoad takes as a failure.
        Store.LockAndLoadProfiles(requests, (_, results, _) => profiles = results?.Values.SelectMany(type => type.Values).ToList());
        return profiles;
    }

    /// <summary>
    /// A server whose save-and-unlock succeeded, but who lost the reply, sends it again with keys that are no longer valid.
    /// Blocks that hold exactly the data that it sends are taken out of the request, so that the answer is a success.
    /// </summary>
    private static void RemoveRepeatedSaves(SaveAndUnlockProfileRequest request, ILockTable locks)
    {
        // Picks the blocks that look like a repeat: they are to be saved and unlocked, but their
        // key no longer holds the lock. The list is a copy, so blocks can be removed from the
        // request in the loop below.
        var unlocked = request
            .Values.Where(block =>
                block is { save: true, unlock: true } && !locks.IsHeldWith(request.GetBlockLockId(block), block.writeKey)
            )
            .ToList();
        // Reads without locking, so the check cannot take a lock from the server that holds it
        // now.
        var reads = unlocked.Select(block => new LockAndLoadBlockRequest(
            request.profileId,
            block.blockId,
            lockForWrite: false,
            writeLockRequired: false
        ));
        // Unless exactly one profile comes back, the request stays as it is, and HoldsLocks then
        // refuses its outdated keys.
        if (Load(reads) is not [var stored])
            return;
        foreach (var block in unlocked)
        {
            // Version and text must both match. If the request has version 3 and the store has 4,
            // the block stays in the request, and the whole save is refused for its invalid key.
            if (stored[block.blockId].blockVersion == block.blockVersion && stored[block.blockId].blockData == block.blockData)
                request.Remove(block.blockId);
        }
    }

    private static void CreateProfile(
        RpcCall call,
        string profileType,
        string? parentId,
        string? externalId,
        JObject? blocks,
        string? displayNameBase,
        int displayNameSequenceId,
        DisplayNameExternalSource displayNameExternalSourceId
    ) =>
        Store.CreateProfile(
            profileType,
            parentId,
            externalId,
            displayNameBase is null ? null : new DisplayName(displayNameBase, displayNameSequenceId),
            displayNameExternalSourceId,
            blocks,
            (success, id) => ReplyOrFail(call, success ? new JObject { ["profileId"] = id.entryId } : null, "The profile was not stored")
        );

    /// <summary>
    /// Turns a null result into an internal error. An empty list is not null, so it is a normal
    /// reply.
    /// </summary>
    private static void ReplyOrFail(RpcCall call, JToken? result, string failure)
    {
        if (result is null)
            call.Fail(InternalError, failure);
        else
            call.Reply(result);
    }

    /// <summary>
    /// An unknown external ID is no error: the reply is an empty object. The store gets no change
    /// callback, because BlockWatchers reports the changes.
    /// </summary>
    private void GetByExternalId(RpcCall call, string profileType, string externalId, List<string> blockIds, bool watchProfileBlocks) =>
        Store.GetProfileByExternalId(
            profileType,
            externalId,
            blockIds,
            onProfileBlockChanged: null,
            (_, profile) =>
            {
                if (watchProfileBlocks && profile is not null)
                    Watch(call, profileType, [profile], blockIds);
                call.Reply(profile ?? []);
            }
        );

    private void GetByParent(
        RpcCall call,
        string profileType,
        string parentId,
        int? gameId,
        List<string> blockIds,
        bool watchProfileBlocks
    ) =>
        Store.GetProfilesByParentIdAndGameId(
            profileType,
            parentId,
            (GameId?)gameId,
            blockIds,
            onProfileBlockChanged: null,
            (_, profiles) =>
            {
                // Registered before the reply, so the server is already watching when it gets the
                // data.
                if (watchProfileBlocks && profiles is not null)
                    Watch(call, profileType, profiles, blockIds);
                ReplyOrFail(call, profiles, "The profiles of this game cannot be read");
            }
        );

    /// <summary>
    /// Registers each pair of profile and block: 2 profiles and 3 block IDs make 6 calls of Add.
    /// </summary>
    private void Watch(RpcCall call, string profileType, IEnumerable<JToken> profiles, List<string> blockIds)
    {
        foreach (var profile in profiles)
            blockIds.ForEach(blockId => watchers.Add(call.InstanceId, new ProfileId(profileType, (string?)profile["profileId"]), blockId));
    }

    /// <summary>
    /// The parameters are a list of blocks. Those that this server does not watch are ignored by
    /// Remove.
    /// </summary>
    private void Unwatch(RpcCall call)
    {
        foreach (var block in call.Parameters)
            watchers.Remove(call.InstanceId, ReadId(block), (string)block["blockId"]!);
    }

    private void LockAndLoad(RpcCall call, JArray profiles)
    {
        var requests = profiles
            .Select(json => new LockAndLoadBlockRequest(
                ReadId(json),
                (string)json["blockId"]!,
                (bool)json["lockForWrite"]!,
                (bool)json["writeLockRequired"]!
            ))
            .ToList();
        // Blocks that are merely read need no lock, so they are left out here. The rest of the
        // work is in Answer, which is passed on as a callback.
        Locks.ReclaimUnused(requests.Where(request => request.LockForWrite).Select(request => request.GetLockId()), Answer);

        void Answer()
        {
            List<LockAndLoadProfileResult>? loaded = null;
            // Set here and not before ReclaimUnused, because a call of another server may replace
            // it until Answer runs.
            Store.ProfileBlockLocks = Locks.ForServer(call.InstanceId);
            Locks.InTransaction(() => loaded = Load(requests));
            if (loaded is null)
            {
                call.Fail((int)OrphanProfileResponseCode.FailedToObtainLock, "A block is locked or cannot be read");
                return;
            }

            // Watches start only after a successful load. A missing watchBlock counts as false.
            foreach (var watched in profiles.Where(json => (bool?)json["watchBlock"] == true))
                watchers.Add(call.InstanceId, ReadId(watched), (string)watched["blockId"]!);
            // Groups the profiles by type and then by ID, as in {"type": {"id": profile}}.
            var types = loaded
                .GroupBy(profile => profile.profileId.group!)
                .ToDictionary(type => type.Key, type => type.ToDictionary(profile => profile.profileId.entryId!, ToJson));
            call.Reply(new { profiles = types });
        }
    }

    /// <summary>
    /// The order matters: repeated saves are taken out first, since their old keys would fail
    /// HoldsLocks, and nothing is written until all requests have passed it.
    /// </summary>
    private void SaveAndUnlock(RpcCall call, JArray profiles)
    {
        var requests = profiles.Select(ReadSaveRequest).ToList();
        Store.ProfileBlockLocks = Locks.ForServer(call.InstanceId);
        requests.ForEach(request => RemoveRepeatedSaves(request, Store.ProfileBlockLocks));

        // Checked before anything is written: saving only the blocks that are still held would mix two states.
        if (!requests.TrueForAll(HoldsLocks))
        {
            call.Fail((int)OrphanProfileResponseCode.FailedToObtainLock, "A write key is not valid any more");
            return;
        }

        var isSaved = false;
        // The callback sets isSaved before the reply is sent. A request that has lost all its
        // blocks as repeats is still passed to the store.
        Locks.InTransaction(() => Store.SaveAndUnlockProfiles(requests, success => isSaved = success));
        call.Reply(isSaved);
    }

    /// <summary>
    /// Profile fields need a profile lock that is free or matches the request's key, and each block
    /// to save needs its own valid key. A block that is just unlocked is not checked, so an
    /// outdated key there does not stop the other saves.
    /// </summary>
    private bool HoldsLocks(SaveAndUnlockProfileRequest request) =>
        (!request.HasProfileFields || LockService.MayChangeProfile(request.profileId, request.writeKey))
        && request.Values.All(block => !block.save || Store.ProfileBlockLocks.IsHeldWith(request.GetBlockLockId(block), block.writeKey));

    /// <summary>
    /// The update must call its callback, as that sends the reply. A refusal replies false, just
    /// like an update that fails in the store.
    /// </summary>
    private void UpdateIfAllowed(RpcCall call, string? writeKey, Action<ProfileId, Action<bool>> update)
    {
        var id = ReadId(call.Parameters);
        if (LockService.MayChangeProfile(id, writeKey))
            update(id, success => call.Reply(success));
        else
            call.Reply(false);
    }

    private void Orphan(RpcCall call)
    {
        var id = ReadId(call.Parameters);
        // An orphan call carries no key, so a profile lock held by any server refuses it, even one
        // held by the caller. That is an error, while a failure in the store is a reply of false.
        if (LockService.MayChangeProfile(id, writeKey: null))
            Store.OrphanProfile(id, code => call.Reply(code == OrphanProfileResponseCode.Success));
        else
            call.Fail((int)OrphanProfileResponseCode.FailedToObtainLock, "The profile is in use");
    }
}
