using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Loads <see cref="ProfileProjection"/> views without taking locks. Any failure is answered with (false, null).</summary>
public sealed class ProfileProjectionLoader : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ProfileProjectionLoader));

    public required ProfileService ProfileService { get; set; }

    public void LoadProfileProjection<T>(ProfileId profileId, Action<bool, T?> onLoaded)
        where T : class, ProfileProjection, new() =>
        LoadProfileProjections<T>([profileId], (success, views) => onLoaded(success, views?[profileId]));

    public void LoadProfileProjections<T>(IEnumerable<ProfileId> profileIds, Action<bool, Dictionary<ProfileId, T>?> onLoaded)
        where T : class, ProfileProjection, new()
    {
        if (BlockTypesOf<T>() is not { } blockTypes)
        {
            onLoaded(false, null);
            return;
        }

        var ids = profileIds.Distinct().ToList();
        var requests =
            from id in ids
            from type in blockTypes
            select new LockAndLoadBlockRequest(id, type, lockForWrite: false, writeLockRequired: false);
        ProfileService.LockAndLoadProfiles(
            requests,
            (success, results, _) => Answer(success, onLoaded, () => ids.ToDictionary(id => id, id => Project<T>(results![id.group!][id])))
        );
    }

    public void LoadProfileProjectionByExternalId<T>(string profileGroup, string externalId, Action<bool, T?> onLoaded)
        where T : class, ProfileProjection, new()
    {
        if (BlockTypesOf<T>() is not { } blockTypes)
        {
            onLoaded(false, null);
            return;
        }

        ProfileService.GetProfileByExternalId(
            profileGroup,
            externalId,
            blockTypes,
            onProfileBlockChanged: null,
            (success, profile) => Answer(success, onLoaded, () => Project<T>(ReadLookupResult(profileGroup, profile!)))
        );
    }

    /// <param name="profileGroup">The profile type of the children.</param>
    public void LoadProfileProjectionsByParentId<T>(
        string profileGroup,
        ProfileId parentId,
        Action<bool, List<KeyValuePair<ProfileId, T>>?> onLoaded
    )
        where T : class, ProfileProjection, new()
    {
        if (BlockTypesOf<T>() is not { } blockTypes)
        {
            onLoaded(false, null);
            return;
        }

        ProfileService.GetProfilesByParentId(
            profileGroup,
            parentId.entryId!,
            blockTypes,
            onProfileBlockChanged: null,
            (success, profiles) => Answer(success, onLoaded, () => profiles!.Select(ProjectChild).ToList())
        );

        KeyValuePair<ProfileId, T> ProjectChild(JToken json)
        {
            var profile = ReadLookupResult(profileGroup, (JObject)json);
            return new(profile.profileId, Project<T>(profile, parentId));
        }
    }

    private static IReadOnlyList<Type>? BlockTypesOf<T>() =>
        typeof(T).GetCustomAttribute<ProfileProjectionAttribute>()?.projectedBlockTypes;

    /// <summary>Calls back exactly once, also if the reply does not have the expected shape.</summary>
    private static void Answer<TResult>(bool success, Action<bool, TResult?> onLoaded, Func<TResult> readReply)
        where TResult : class
    {
        TResult? result = null;
        try
        {
            if (success)
                result = readReply();
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
        }
        onLoaded(result is not null, result);
    }

    private static LockAndLoadProfileResult ReadLookupResult(string profileGroup, JObject json)
    {
        var name = json["displayName"] as JObject;
        var profile = new LockAndLoadProfileResult(
            new ProfileId(profileGroup, (string?)json["profileId"]),
            (string?)json["parentId"],
            (string?)json["externalId"],
            DisplayName.FromJsonObject(name),
            puid: null,
            buildVersion: null
        );
        profile.displayNameExternalSource = (DisplayNameExternalSource)((int?)name?["externalSource"] ?? 0);
        foreach (var (blockId, envelope) in (JObject)json["blocks"]!)
            profile[blockId] = new(
                blockId,
                obtainLockResult: null,
                writeKey: null,
                (int)envelope!["version"]!,
                envelope["data"]!.ToString()
            );
        return profile;
    }

    private static T Project<T>(LockAndLoadProfileResult profile, ProfileId? knownParent = null)
        where T : ProfileProjection, new()
    {
        var view = new T();
        foreach (var block in profile.Values)
            view.ProjectBlock(new JsonGameBlock(block.blockId, block.blockVersion, block.blockData, writeKey: null));
        view.ProjectProfileId(profile.profileId);
        if (knownParent is { } parentId)
            view.ProjectParentId(parentId);
        else if (Profile.GetParentProfileType(profile.profileId.group) is { } parentType)
            view.ProjectParentId(new ProfileId(parentType, profile.parentId));
        view.ProjectExternalId(profile.externalId);
        if (profile.displayName is { } name)
            view.ProjectDisplayName(name, profile.displayNameExternalSource);
        return view;
    }
}
