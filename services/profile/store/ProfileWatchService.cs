/*
 * Fans out changes of profile blocks to callbacks, held in one dictionary with an entry per block,
 * keyed by the watch id. A change comes in as a notification on the JSON-RPC server or through a
 * direct call of WatchUpdated, and goes to the callbacks of that entry. An entry goes away with
 * its last callback, and the result of UnwatchProfile tells the caller when to end the watch at
 * the service. The ProfileService property is needed only at shutdown, when Quit ends the watches
 * that remain.
 */
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Keeps the callbacks of those who watch profile blocks, and calls them when the profile service reports a change.</summary>
public sealed class ProfileWatchService : MonoSingleton<ProfileWatchService>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ProfileWatchService));

    private readonly Dictionary<string, WatchedProfile> watchedProfiles = [];

    public ProfileService? ProfileService { get; set; }

    public static string GetWatchId(ProfileId profileId, string blockId) => profileId.BlockKey(blockId);

    /// <summary>Does nothing if <paramref name="callback"/> is null.</summary>
    public void WatchProfile(ProfileId profileId, string blockId, ProfileBlockChanged? callback)
    {
        if (callback is null)
            return;
        var watchId = GetWatchId(profileId, blockId);
        if (!watchedProfiles.TryGetValue(watchId, out var watched))
            watchedProfiles[watchId] = watched = new WatchedProfile(profileId, blockId);
        watched.OnChanged += callback;
    }

    /// <summary>Returns true if nobody watches the block any more. The caller then tells the profile service.</summary>
    public bool UnwatchProfile(ProfileId profileId, string blockId, ProfileBlockChanged? callback)
    {
        var watchId = GetWatchId(profileId, blockId);
        if (!watchedProfiles.TryGetValue(watchId, out var watched))
            return true;
        watched.OnChanged -= callback;
        // With callbacks A and B on a block, removing A leaves B and gives false. Removing B then
        // leaves the delegate null, so the entry is dropped and the result is true. A callback
        // added twice must also be removed twice.
        return watched.OnChanged is null && watchedProfiles.Remove(watchId);
    }

    /// <summary>
    /// A change can arrive for a block without an entry, and the null checks then make this do
    /// nothing.
    /// </summary>
    public void WatchUpdated(ProfileId profileId, string blockId, string blockData) =>
        watchedProfiles.GetValueOrDefault(GetWatchId(profileId, blockId))?.OnChanged?.Invoke(profileId, blockId, blockData);

    public void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer) =>
        jsonRpcServer.RegisterNotificationHandler("watchedProfileBlockChanged", 1, (_, parameters, _) => HandleBlockChanged(parameters!));

    /// <summary>Tells the profile service to stop reporting whatever is still watched.</summary>
    public void Quit()
    {
        var requests = watchedProfiles
            .Values.Select(watched => new UnwatchProfileBlockRequest(watched.profileId, watched.blockId))
            .ToList();
        if (requests.Count == 0)
            return;
        logger.LogWarning($"There were {requests.Count} profiles being watched at shutdown");
        ProfileService?.UnwatchProfileBlocks(requests);
    }

    private void HandleBlockChanged(JToken parameters)
    {
        var profileId = new ProfileId((string?)parameters["profileType"], (string?)parameters["profileId"]);
        var blockId = (string)parameters["blockId"]!;
        var blockData = (JObject)parameters["blockData"]!;
        logger.Log($"Watched profile block updated: {GetWatchId(profileId, blockId)}");
        // The parsed object is written out as text again, so its whitespace can differ from what
        // was received.
        WatchUpdated(profileId, blockId, blockData.ToString());
    }

    private sealed record WatchedProfile(ProfileId profileId, string blockId)
    {
        public ProfileBlockChanged? OnChanged;
    }
}
