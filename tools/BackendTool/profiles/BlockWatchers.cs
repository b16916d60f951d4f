/// <summary>Remembers which game servers watch which profile blocks, and notifies them of every save.</summary>
internal sealed class BlockWatchers
{
    /// <summary>
    /// A block has an entry as long as at least one server watches it, and each entry stands for
    /// one watch at ProfileWatchService.
    /// </summary>
    private readonly Dictionary<(ProfileId ProfileId, string BlockId), HashSet<long>> serversByBlock = [];
    private readonly GameServerLinks servers;

    public BlockWatchers(GameServerLinks servers)
    {
        this.servers = servers;
        servers.Lost += instanceId =>
        {
            // Walks a copy of the keys, because Remove can delete entries.
            foreach (var (profileId, blockId) in serversByBlock.Keys.ToArray())
                Remove(instanceId, profileId, blockId);
        };
    }

    public void Add(long instanceId, ProfileId profileId, string blockId)
    {
        // The entry exists before the watch starts, since Notify looks it up without a check.
        // Further servers share the same watch.
        if (serversByBlock.TryAdd((profileId, blockId), []))
            ProfileWatchService.Instance.WatchProfile(profileId, blockId, Notify);
        serversByBlock[(profileId, blockId)].Add(instanceId);
    }

    public void Remove(long instanceId, ProfileId profileId, string blockId)
    {
        // If servers 1 and 2 watch a block, removing 1 stops here, and removing 2 goes on to end
        // the watch.
        if (!serversByBlock.TryGetValue((profileId, blockId), out var watching) || !watching.Remove(instanceId) || watching.Count > 0)
            return;
        serversByBlock.Remove((profileId, blockId));
        ProfileWatchService.Instance.UnwatchProfile(profileId, blockId, Notify);
    }

    private void Notify(ProfileId profileId, string blockId, string blockData)
    {
        var parameters = new JObject
        {
            ["profileType"] = profileId.group,
            ["profileId"] = profileId.entryId,
            ["blockId"] = blockId,
            ["blockData"] = Json.ParseToken(blockData),
        };
        foreach (var instanceId in serversByBlock[(profileId, blockId)])
            servers.Find(instanceId)?.Notify("watchedProfileBlockChanged", version: 1, parameters);
    }
}
