/*
 * Names one watched block, and writes the profile id as separate type and id fields for the
 * request.
 */
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

public sealed record UnwatchProfileBlockRequest(ProfileId profileId, string blockId)
{
    public JObject ToJSON() =>
        new()
        {
            ["profileType"] = profileId.group,
            ["profileId"] = profileId.entryId,
            ["blockId"] = blockId,
        };
}
