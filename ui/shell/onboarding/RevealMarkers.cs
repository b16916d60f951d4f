using Tarvel.Infrastructure;

/// <summary>
/// Tracks the marks under "onboarding" by which the server announces a newly opened entry. A mark can trigger both the
/// entry's reveal and a popup. Each is remembered here, because clearing a mark takes a round trip and waits until its
/// popup has been queued.
/// </summary>
internal sealed class RevealMarkers
{
    private const string Root = "onboarding";

    private static readonly string[] KeysWithPopup = [nameof(MenuOptionType.Loot), nameof(MenuOptionType.Store)];

    private readonly HashSet<string> revealed = [];
    private readonly HashSet<string> explained = [];

    /// <summary>Returns true once if the entry is marked.</summary>
    public bool TakeReveal(NewItemTrackerClient tracker, string key)
    {
        if (!tracker.HasNewItem(Root, key) || !revealed.Add(key))
            return false;
        if (!KeysWithPopup.Contains(key) || explained.Contains(key))
            tracker.ViewSingleItem(Root, key);
        return true;
    }

    /// <summary>Returns true once if the entry is marked. The store's mark stays until its entry has been revealed too.</summary>
    public bool TakePopup(NewItemTrackerClient tracker, string key)
    {
        if (!tracker.HasNewItem(Root, key) || !explained.Add(key))
            return false;
        if (key != nameof(MenuOptionType.Store) || revealed.Contains(key))
            tracker.ViewSingleItem(Root, key);
        return true;
    }
}
