namespace Tarvel.Infrastructure;

/// <summary>Moves the state of a player's containers into a loaded profile, and builds the requests that save it.</summary>
public sealed class JsonGameProfileSaver(JsonGameProfile profile, Func<IEnumerable<ProfileContainer>> getProfileContainers)
{
    private static readonly Logger logger = Logging.GetLogger(typeof(SessionTable));

    public readonly JsonGameProfile profile = profile;

    /// <summary>Null once the saver is deactivated. The blocks then keep the state that was exported last.</summary>
    public Func<IEnumerable<ProfileContainer>>? GetProfileContainers = getProfileContainers;

    /// <summary>Called once with the result of releasing the profile lock.</summary>
    public Action<bool>? onUnlock;

    /// <summary>Exports every container into its block. A container that throws leaves its block as it was.</summary>
    public void FlushProfileState()
    {
        try
        {
            foreach (var container in GetProfileContainers?.Invoke() ?? [])
                Flush(container);
        }
        catch (Exception exception)
        {
            logger.LogError($"Flush of profile {profile.ProfileId} failed.");
            logger.LogException(exception);
        }
    }

    /// <summary>Exports the containers for the last time.</summary>
    public void DeactivateProfile()
    {
        FlushProfileState();
        GetProfileContainers = null;
    }

    /// <summary>Builds a request from the dirty parts, which count as clean from now on. Undo that with <see cref="RedirtyProfile"/>.</summary>
    internal SaveAndUnlockProfileRequest TakeRequest(bool save, bool unlock)
    {
        var request =
            save && profile.IsNonBlockDataDirty
                ? new SaveAndUnlockProfileRequest(
                    profile.ProfileId,
                    profile.WriteLockKey,
                    profile.ParentProfileIdIsDirty ? profile.ParentProfileId.entryId : null,
                    profile.ExternalIdIsDirty ? profile.ExternalId : null,
                    profile.LatestLoadedBuildVersionIsDirty ? profile.LatestLoadedBuildVersion : null
                )
                : new SaveAndUnlockProfileRequest(profile.ProfileId);

        foreach (var block in profile.SaveBlocks.Where(block => block.WriteKey is not null))
        {
            var saveBlock = save && block.IsDirty && block.BlockData is not null;
            if (!saveBlock && !unlock)
                continue;
            if (unlock)
                logger.Log($"Will unlock profile block {profile.ProfileId}.{block.BlockId}");
            var data = saveBlock ? block.BlockData : null;
            request.Add(block.BlockId, new(block.BlockId, block.WriteKey, block.BlockVersion, data, unlock, saveBlock));
        }

        if (save)
            profile.MarkClean();
        return request;
    }

    /// <summary>Marks everything dirty again that a failed request was to save.</summary>
    internal void RedirtyProfile(SaveAndUnlockProfileRequest request)
    {
        profile.ParentProfileIdIsDirty |= request.parentId is not null;
        profile.ExternalIdIsDirty |= request.externalId is not null;
        profile.LatestLoadedBuildVersionIsDirty |= request.buildVersion is not null;
        foreach (var saved in request.Values.Where(block => block.save))
        {
            if (profile.TryGetSaveBlock(saved.blockId, out var block))
                block.IsDirty = true;
        }
    }

    private void Flush(ProfileContainer container)
    {
        var blockName = Profile.BlockName(container);
        try
        {
            var writer = new SimpleJsonWriter();
            writer.AddObject(container.ExportState);
            if (blockName is not null && profile.TryGetSaveBlock(blockName, out var block))
                block.UpdateBlockObjectToSave(Profile.BlockVersion(container), writer.ToJson());
        }
        catch (Exception exception)
        {
            logger.LogError($"Flush of profile {profile.ProfileId} failed at block {blockName}");
            logger.LogException(exception);
        }
    }
}
