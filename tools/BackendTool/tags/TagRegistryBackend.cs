/// <summary>Serves the tag registry of the backend's data folder.</summary>
public sealed class TagRegistryBackend() : BackendService(NetworkServiceType.TAG_REGISTRY)
{
    protected override void MapMethods()
    {
        var mock = Mocks.TagRegistryService!;
        Request("getTags", version: 1, (RpcCall call, TagHolder player) => mock.GetTags(player, tags => ReplyOrFail(call, tags)));
        Request(
            "claimTag",
            version: 1,
            (RpcCall call, TagHolder player, long vexilTagId) => mock.ClaimTag(player, (ulong)vexilTagId, claim => call.Reply(claim))
        );
        Request(
            "saveExperience",
            version: 1,
            (RpcCall call, TagHolder player, TagExperience[] cards) =>
                mock.SaveExperience(player, cards, isSaved => ReplyOrFail(call, isSaved ? new JObject() : null))
        );
    }

    private static void ReplyOrFail(RpcCall call, object? result)
    {
        if (result is null)
            call.Fail(NetworkTagRegistryService.ErrorUnavailable, "The registry cannot be used");
        else
            call.Reply(result);
    }
}
