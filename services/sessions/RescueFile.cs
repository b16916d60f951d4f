namespace Tarvel.Infrastructure;

/// <summary>The last resort for a profile that the profile service would not save: a file from which an operator can restore it.</summary>
internal static class RescueFile
{
    private static readonly Logger logger = Logging.GetLogger(typeof(SessionTable));

    /// <summary>Writes all blocks to the folder "rescue" in the data folder, and logs an error either way.</summary>
    public static void Write(JsonGameProfile profile)
    {
        var world = World.Current;
        try
        {
            var folder = world.Application.PersistentFolder ?? throw new IOException("There is no persistent data folder");
            // The entry id can come from a client, so it is no part of the path.
            var path = Path.Combine(folder, "rescue", $"{world.Clock.UtcNow:yyyyMMdd-HHmmss}-{Guid.NewGuid():N}.json");
            var blocks = profile
                .SaveBlocks.Where(block => block.BlockData is not null)
                .Select(block => KeyValuePair.Create(block.BlockId, new ProfileDocument.StoredBlock(block.BlockVersion, block.BlockData!)));
            AtomicFile.Write(
                path,
                ProfileDocument.Write(profile.ProfileId.entryId, profile.ParentProfileId.entryId, profile.ExternalId, blocks),
                ownerOnly: true
            );
            logger.LogError($"Profile {profile.ProfileId} could not be saved. Its blocks were written to {path}");
        }
        catch (Exception exception)
        {
            logger.LogError($"Profile {profile.ProfileId} could not be saved, and its latest changes are lost: {exception.Message}");
        }
    }
}
