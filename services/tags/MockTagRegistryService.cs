using System.Data.Common;

namespace Tarvel.Infrastructure;

/// <summary>Serves the <see cref="TagRegistry"/> of this process's data folder.</summary>
public sealed class MockTagRegistryService : MockServiceConnection, TagRegistryService
{
    private static readonly Logger logger = Logging.GetLogger(typeof(MockTagRegistryService));

    public void GetTags(TagHolder player, Action<PlayerTags?> onComplete) => onComplete(Try(registry => registry.GetTags(player)));

    public void ClaimTag(TagHolder player, ulong tag, Action<TagClaim> onComplete) =>
        onComplete(Try(registry => registry.Claim(player, tag)) ?? new TagClaim(TagClaimResult.Failed));

    public void SaveExperience(TagHolder player, IReadOnlyList<TagExperience> cards, Action<bool>? onComplete = null)
    {
        var isSaved = Try(registry =>
        {
            registry.SaveExperience(player, cards);
            return true;
        });
        onComplete?.Invoke(isSaved);
    }

    /// <summary>Returns the default value if the database fails.</summary>
    private static T? Try<T>(Func<TagRegistry, T> operation)
    {
        try
        {
            return operation(TagRegistry.Open());
        }
        catch (Exception exception) when (exception is DbException or IOException or UnauthorizedAccessException)
        {
            logger.LogError($"TagRegistryService: The registry cannot be used: {exception.Message}");
            return default;
        }
    }
}
