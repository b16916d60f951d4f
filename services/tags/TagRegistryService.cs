namespace Tarvel.Infrastructure;

/// <summary>Knows every printed card and who owns it. A game server cannot issue tags: only <see cref="TagRegistry"/> does.</summary>
public interface TagRegistryService : ServiceConnection
{
    /// <summary>Calls back with the player's printed cards, or with null if the registry cannot be read.</summary>
    void GetTags(TagHolder player, Action<PlayerTags?> onComplete);

    /// <summary>Records a scan. A tribute card belongs to the first who scans it, an ordinary card to the last.</summary>
    void ClaimTag(TagHolder player, ulong tag, Action<TagClaim> onComplete);

    /// <summary>Raises the experience of those cards that the player still owns, so that it passes to their next owner.</summary>
    void SaveExperience(TagHolder player, IReadOnlyList<TagExperience> cards, Action<bool>? onComplete = null);
}

public sealed partial class NetworkServices
{
    public TagRegistryService? TagRegistryService => GetService<TagRegistryService>();
}
