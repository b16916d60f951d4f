using System.Diagnostics.CodeAnalysis;
using Microsoft.Data.Sqlite;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The profile service without a backend: one record for each profile in the embedded database.</summary>
public sealed partial class DocStoreProfileService : MockServiceConnection, ProfileService
{
    private static readonly Logger logger = Logging.GetLogger(typeof(DocStoreProfileService));

    private readonly RateLimiter databaseErrorLines = new(burst: 1, refillSeconds: 60);

    public GameId OurGameId { get; set; }

    /// <summary>Without one, profiles are returned without names.</summary>
    public DisplayNameService? DisplayNameService { get; set; }

    public static bool TryGetProfileDb([NotNullWhen(true)] out DocStoreDatabase? db) =>
        DocStoreProvider.Instance.TryGetOrCreateDatabase(out db, "profile", InitialiseLocalDb);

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
        var id = new ProfileId(profileGroup, Guid.NewGuid().ToString());
        logger.Log($"Saving local profile for {profileGroup}.{id.entryId}");
        var record = new LocalProfile
        {
            profileId = id.entryId,
            parentId = parentId,
            externalId = externalId,
        };
        if (!TryUse(profileGroup, table => Write(table, record, ProfileDocument.ReadBlocks(CreateSaveData(profile)))))
        {
            onCreatedCallback(false, ProfileId.InvalidId);
            return;
        }

        if (displayName is null || DisplayNameService is null)
        {
            onCreatedCallback(true, id);
            return;
        }

        // The network client refuses to set a finished name, by throwing.
        var nameSet = new WaitForCallback(done => TrySetName(done));
        Async.Instance.Wait(() => nameSet.IsDone, () => onCreatedCallback(id != ProfileId.InvalidId, id));

        void TrySetName(Action done)
        {
            try
            {
                DisplayNameService.SetDisplayName(id, displayName, externalSource, (_, _) => done());
            }
            catch (InvalidOperationException exception)
            {
                logger.LogException(exception);
                id = ProfileId.InvalidId;
                done();
            }
        }
    }

    public void GetProfileByExternalId(
        string profileGroup,
        string externalId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JObject?> onFetchedCallback
    ) => GetProfileByExternalId(profileGroup, externalId, Profile.BlockNames(blockTypes)!, onProfileBlockChanged, onFetchedCallback);

    /// <summary>The same lookup by block names, for callers that do not have the container types.</summary>
    public void GetProfileByExternalId(
        string profileGroup,
        string externalId,
        List<string> blockIds,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JObject?> onFetchedCallback
    ) =>
        Find(
            profileGroup,
            table => table.Where((nameof(LocalProfile.externalId), externalId)).Take(1),
            blockIds,
            onProfileBlockChanged,
            profiles => onFetchedCallback(profiles is [_], profiles?.FirstOrDefault())
        );

    public void GetProfilesByParentIdAndGameId(
        string profileGroup,
        string parentId,
        GameId? gameId,
        IEnumerable<Type> blockTypes,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JArray?> onFetchedCallback
    ) =>
        GetProfilesByParentIdAndGameId(
            profileGroup,
            parentId,
            gameId,
            Profile.BlockNames(blockTypes)!,
            onProfileBlockChanged,
            onFetchedCallback
        );

    /// <summary>The same lookup by block names, for callers that do not have the container types.</summary>
    public void GetProfilesByParentIdAndGameId(
        string profileGroup,
        string parentId,
        GameId? gameId,
        List<string> blockIds,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<bool, JArray?> onFetchedCallback
    )
    {
        if (gameId is not null && gameId != OurGameId)
        {
            onFetchedCallback(false, null);
            return;
        }

        Find(
            profileGroup,
            table => table.Where((nameof(LocalProfile.parentId), parentId)),
            blockIds,
            onProfileBlockChanged,
            profiles =>
            {
                profiles?.ForEach(profile => profile["externalId"] ??= JValue.CreateNull());
                onFetchedCallback(profiles is not null, profiles is null ? null : new JArray(profiles));
            }
        );
    }

    public void UpdateProfileParentId(ProfileId profileId, string parentId, string? writeKey, Action<bool>? onUpdatedCallback)
    {
        var isUpdated = TryUpdate(profileId, record => record.parentId = parentId);
        onUpdatedCallback?.Invoke(isUpdated);
    }

    public void UpdateProfileExternalId(ProfileId profileId, string externalId, string? writeKey, Action<bool>? onUpdatedCallback)
    {
        var isUpdated = TryUpdate(profileId, record => record.externalId = externalId);
        onUpdatedCallback?.Invoke(isUpdated);
    }

    public void OrphanProfile(ProfileId profileId, Action<OrphanProfileResponseCode>? onResult)
    {
        var isUpdated = TryUpdate(profileId, record => record.parentId = record.externalId = null);
        onResult?.Invoke(isUpdated ? OrphanProfileResponseCode.Success : OrphanProfileResponseCode.InternalError);
    }

    /// <summary>Does nothing: this store reports every save to the <see cref="ProfileWatchService"/>.</summary>
    public void UnwatchProfileBlocks(IEnumerable<UnwatchProfileBlockRequest> requestItems) { }

    private static void InitialiseLocalDb(DocStoreSchema schema)
    {
        foreach (var profileType in ProfileTypeHelpers.ProvideProfileTypes())
        {
            schema.EnsureTable<LocalProfile>(profileType, nameof(LocalProfile.profileId));
            schema.EnsureIndex(profileType, isUnique: false, nameof(LocalProfile.parentId));
            schema.EnsureIndex(profileType, isUnique: false, nameof(LocalProfile.externalId));
        }
    }

    private static string? CreateSaveData(JObject? blocks) =>
        blocks is null ? null : new JObject { ["blocks"] = blocks }.ToString(Formatting.None);

    /// <summary>Runs work on the table of a profile type. Any failure is logged and returned as false.</summary>
    private bool TryUse(string? profileGroup, Action<DocStoreTable<LocalProfile>> work)
    {
        try
        {
            if (!TryGetProfileDb(out var db))
                return false;
            work(db.Table<LocalProfile>(profileGroup ?? ""));
            return true;
        }
        catch (SqliteException exception)
        {
            // On a full disk, every player's save fails every two seconds.
            if (databaseErrorLines.TryTake())
                logger.LogError($"Profiles cannot be read or written: {exception.Message}");
            return false;
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            return false;
        }
    }

    /// <summary>One statement writes the whole profile, so a crash leaves all of its blocks old or all of them new.</summary>
    private static void Write(
        DocStoreTable<LocalProfile> table,
        LocalProfile record,
        OrderedDictionary<string, ProfileDocument.StoredBlock> blocks
    )
    {
        record.gameProfileJson = ProfileDocument.Write(record.profileId, record.parentId, record.externalId, blocks);
        if (!table.Replace(record))
            throw new IOException($"The record of profile {record.profileId} was refused");
    }

    /// <summary>A profile that does not exist counts as updated.</summary>
    private bool TryUpdate(ProfileId profileId, Action<LocalProfile> change) =>
        TryUse(
            profileId.group,
            table =>
            {
                if (table.Get(profileId.entryId) is not { } record)
                    return;
                change(record);
                Write(table, record, ProfileDocument.ReadBlocks(record.gameProfileJson));
            }
        );

    private static JObject ToLookupResult(LocalProfile record, List<string> blockIds)
    {
        var wanted = ProfileDocument.ReadBlocks(record.gameProfileJson).Where(block => blockIds.Contains(block.Key));
        return SimpleJsonLoader.ParseJObject(ProfileDocument.Write(record.profileId, record.parentId, record.externalId, wanted));
    }

    /// <summary>Reads profiles, watches their blocks and adds their names. Calls back with null on failure.</summary>
    private void Find(
        string profileGroup,
        Func<DocStoreTable<LocalProfile>, IEnumerable<LocalProfile>> query,
        List<string> blockIds,
        ProfileBlockChanged? onProfileBlockChanged,
        Action<List<JObject>?> onFound
    )
    {
        var profiles = new List<JObject>();
        if (!TryUse(profileGroup, table => profiles.AddRange(query(table).Select(record => ToLookupResult(record, blockIds)))))
        {
            onFound(null);
            return;
        }

        Async.Instance.Each(profiles, WatchAndAddName, () => onFound(profiles));

        void WatchAndAddName(JObject profile, Action done)
        {
            var id = new ProfileId(profileGroup, (string?)profile["profileId"]);
            foreach (var blockId in blockIds)
                ProfileWatchService.Instance.WatchProfile(id, blockId, onProfileBlockChanged);
            LookUpName(id, done, name => profile["displayName"] = name.ToJsonObject());
        }
    }

    private void LookUpName(ProfileId profileId, Action done, Action<DisplayNameAndExternalSource> onFound)
    {
        if (DisplayNameService is null)
        {
            done();
            return;
        }

        DisplayNameService.LookupDisplayName(
            profileId,
            (success, name) =>
            {
                if (success && name is not null)
                    onFound(name);
                done();
            }
        );
    }

    private sealed class LocalProfile
    {
        /// <summary>The entry id. The table's name is the profile type.</summary>
        public string? profileId;
        public string? parentId;
        public string? externalId;
        public string? buildVersion;

        /// <summary>See <see cref="ProfileDocument"/>.</summary>
        public string? gameProfileJson;
    }
}
