/// <summary>Serves display names from the mock.</summary>
public sealed class DisplayNameBackend() : BackendService(NetworkServiceType.DISPLAYNAME)
{
    private const int Refused = 1;

    private static DisplayNameService Service => Mocks.DisplayNameService!;

    protected override void MapMethods()
    {
        // This request does not say where the name came from, so it gets the milder rules of a platform name.
        Request(
            "createDisplayName",
            version: 1,
            (RpcCall call, string @namespace, string desiredBaseName) =>
                Service.CreateDisplayName(@namespace, desiredBaseName, DisplayNameExternalSource.GAME_CENTER, ReplyWithName(call))
        );
        Request("setDisplayName", version: 2, SetDisplayName);
        Request("lookupById", version: 2, LookUpByIds);
        Request(
            "lookupByPuid",
            version: 1,
            (RpcCall call, string profileType, string puid) =>
                Service.LookupDisplayNameByPuid(profileType, puid, (_, name) => call.Reply(name?.ToJsonObject() ?? []))
        );
        Request(
            "lookupByAccountId",
            version: 1,
            (RpcCall call, string? accountId) =>
                Service.LookupDisplayNameByAccountId(accountId, (_, name) => call.Reply(name?.ToJsonObject() ?? []))
        );
        Request(
            "lookupByName",
            version: 2,
            (RpcCall call, string profileType, string baseName, int sequenceId) =>
                Service.LookupProfileId(profileType, new DisplayName(baseName, sequenceId), (_, profileId) => call.Reply(new { profileId }))
        );
    }

    private static DisplayNameCallback ReplyWithName(RpcCall call) =>
        (success, validation, name) =>
        {
            if (success)
                call.Reply(name!.ToJsonObject());
            else
                call.Fail(Refused, $"The name was not set ({validation})");
        };

    /// <summary>A player without a name is answered with null. Leaving them out would look like a failure to the friend list.</summary>
    private static void LookUpByIds(RpcCall call) =>
        Service.LookupDisplayNames(
            call.Parameters.Select(id => new ProfileId((string?)id["profileType"], (string?)id["profileId"])),
            names =>
                call.Reply(
                    names
                        .GroupBy(name => name.Key.group ?? "")
                        .ToDictionary(
                            type => type.Key,
                            type => type.ToDictionary(name => name.Key.entryId ?? "", name => name.Value?.ToJsonObject())
                        )
                )
        );

    private void SetDisplayName(
        RpcCall call,
        string @namespace,
        string profileType,
        string profileId,
        string? writeKey,
        string desiredBaseName,
        DisplayNameExternalSource externalSource
    )
    {
        var id = new ProfileId(profileType, profileId);
        if (Backend.Get<LockBackend>().MayChangeProfile(id, writeKey))
            Service.SetDisplayName(@namespace, id, writeKey, desiredBaseName, externalSource, ReplyWithName(call));
        else
            call.Fail(Refused, "Another server holds the profile");
    }
}
