using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's tag registry.</summary>
public sealed class NetworkTagRegistryService : NetworkServiceConnection, TagRegistryService
{
    public const int ErrorUnavailable = 1;

    public void GetTags(TagHolder player, Action<PlayerTags?> onComplete) =>
        Request(CreateRequest("getTags", new { player }), ReadTags, static _ => null, onComplete);

    public void ClaimTag(TagHolder player, ulong tag, Action<TagClaim> onComplete) =>
        Request(
            CreateRequest("claimTag", new { player, vexilTagId = (long)tag }),
            static result => result.ToObject<TagClaim>()!,
            static _ => new TagClaim(TagClaimResult.Failed),
            onComplete
        );

    public void SaveExperience(TagHolder player, IReadOnlyList<TagExperience> cards, Action<bool>? onComplete = null) =>
        Request(CreateRequest("saveExperience", new { player, cards }), static _ => true, static _ => false, onComplete);

    private static RpcRequest CreateRequest(string method, object parameters) =>
        new(method, Version: 1, JObject.FromObject(parameters))
        {
            DescribeError = error => $"TagRegistryService: Error in {method}. Code: {error.code}",
        };

    /// <summary>A reply without its lists must count as a failure, or the player would lose their cards.</summary>
    private static PlayerTags? ReadTags(JToken result) =>
        result.ToObject<PlayerTags>() is { Claimed: not null, Scanned: not null } tags
            ? tags
            : throw new InvalidDataException("The lists of tags are missing");
}
