using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.DisplayName;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's display name service.</summary>
public sealed class NetworkDisplayNameService(GameId gameId) : NetworkServiceConnection, DisplayNameService
{
    private const string LogPrefix = "NetworkDisplayNameService: ";

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkDisplayNameService));

    public void CreateDisplayName(
        string displayNameSpace,
        string? desiredDisplayName,
        DisplayNameExternalSource externalSource,
        DisplayNameCallback onDisplayNameCreated
    )
    {
        var parameters = new JObject { ["namespace"] = displayNameSpace, ["desiredBaseName"] = desiredDisplayName };
        var request = new RpcRequest("createDisplayName", 1, parameters)
        {
            DescribeError = error => $"ProfileService: Error creating displayname: {error}",
        };
        RequestName(request, desiredDisplayName, externalSource, onDisplayNameCreated);
    }

    public void SetDisplayName(
        ProfileId profileId,
        DisplayName displayName,
        DisplayNameExternalSource externalSource,
        Action<bool, DisplayName?> onDisplayNameSet
    ) => throw new InvalidOperationException("The display name service assigns sequence ids itself, so it takes only base names");

    public void SetDisplayName(
        string displayNameSpace,
        ProfileId profileId,
        string? writeKey,
        string? desiredDisplayName,
        DisplayNameExternalSource externalSource,
        DisplayNameCallback onDisplayNameSet
    )
    {
        var parameters = new JObject
        {
            ["namespace"] = displayNameSpace,
            ["profileType"] = profileId.group,
            ["gameId"] = (int)gameId,
            ["profileId"] = profileId.entryId,
            ["writeKey"] = writeKey,
            ["desiredBaseName"] = desiredDisplayName,
            ["externalSource"] = (int)externalSource,
        };
        var request = new RpcRequest("setDisplayName", 2, parameters)
        {
            DescribeError = error => $"{LogPrefix}Error setting displayname for profile {profileId}. Error: {error}",
        };
        RequestName(request, desiredDisplayName, externalSource, onDisplayNameSet);
    }

    public void LookupDisplayName(ProfileId profileId, Action<bool, DisplayNameAndExternalSource?> onDisplayNameLookedUp) =>
        LookupDisplayNames([profileId], names => onDisplayNameLookedUp(names.TryGetValue(profileId, out var name), name));

    public void LookupDisplayNames(
        string profileType,
        IEnumerable<string> profileIds,
        Action<Dictionary<string, DisplayNameAndExternalSource?>> onDisplayNamesLookedUp
    ) =>
        LookupDisplayNames(
            profileIds.Select(entryId => new ProfileId(profileType, entryId)),
            names => onDisplayNamesLookedUp(names.ToDictionary(name => name.Key.entryId!, name => name.Value))
        );

    public void LookupDisplayNames(
        IEnumerable<ProfileId> profileIds,
        Action<Dictionary<ProfileId, DisplayNameAndExternalSource?>> onDisplayNamesLookedUp
    )
    {
        var ids = profileIds.ToArray();
        var parameters = new JArray(
            ids.Select(id => new JObject
            {
                ["gameId"] = (int)gameId,
                ["profileType"] = id.group,
                ["profileId"] = id.entryId,
            })
        );
        var request = new RpcRequest("lookupById", 2, parameters)
        {
            DescribeError = error => $"{LogPrefix}Error looking up displaynames. Error: {error}",
        };
        Request(request, result => ReadNames(ids, result), _ => [], onDisplayNamesLookedUp);
    }

    public void LookupDisplayNameByPuid(string profileType, string puid, Action<bool, DisplayName?> onDisplayNameLookedUp)
    {
        var parameters = new JObject
        {
            ["gameId"] = (int)gameId,
            ["profileType"] = profileType,
            ["puid"] = puid,
        };
        Lookup(new RpcRequest("lookupByPuid", 1, parameters), "displayname by PUID", ReadName, onDisplayNameLookedUp);
    }

    public void LookupDisplayNameByAccountId(string? accountId, Action<bool, DisplayName?> onDisplayNameLookedUp)
    {
        var parameters = new JObject { ["preferredGameId"] = (int)gameId, ["accountId"] = accountId };
        Lookup(new RpcRequest("lookupByAccountId", 1, parameters), "displayname by account id", ReadName, onDisplayNameLookedUp);
    }

    public void LookupProfileId(string profileType, DisplayName displayName, Action<bool, string?> onProfileIdLookedUp)
    {
        var parameters = new JObject
        {
            ["gameId"] = (int)gameId,
            ["profileType"] = profileType,
            ["baseName"] = displayName.BaseName,
            ["sequenceId"] = displayName.SequenceId,
        };
        Lookup(
            new RpcRequest("lookupByName", 2, parameters),
            "id for displayname",
            result => (string?)result["profileId"],
            onProfileIdLookedUp
        );
    }

    private static DisplayName? ReadName(JToken json) => (string?)json["baseName"] is null ? null : FromJsonObject((JObject)json);

    private static Dictionary<ProfileId, DisplayNameAndExternalSource?> ReadNames(ProfileId[] ids, JToken result)
    {
        var names = new Dictionary<ProfileId, DisplayNameAndExternalSource?>();
        foreach (var id in ids)
        {
            if (result[id.group ?? ""]?[id.entryId ?? ""] is not { } entry)
                continue;
            names[id] = entry is JObject name
                ? new((DisplayNameExternalSource)((int?)name["externalSource"] ?? 0), FromJsonObject(name))
                : null;
        }
        return names;
    }

    private void RequestName(RpcRequest request, string? desiredName, DisplayNameExternalSource source, DisplayNameCallback callback)
    {
        var validation = ValidateDisplayName(desiredName, source);
        if (validation == ValidationResult.Valid)
        {
            Request(request, ReadName, _ => null, name => callback(name is not null, validation, name));
            return;
        }
        logger.LogWarning($"{LogPrefix}Tried to set invalid displayname {desiredName} ({validation})");
        callback(false, validation, null);
    }

    private void Lookup<T>(RpcRequest request, string subject, Func<JToken, T?> read, Action<bool, T?> callback)
        where T : class =>
        Request<(bool Success, T? Value)>(
            request with
            {
                DescribeError = error => $"{LogPrefix}Error looking up {subject}. Error: {error}",
            },
            result => (true, read(result)),
            _ => (false, null),
            outcome => callback(outcome.Success, outcome.Value)
        );
}
