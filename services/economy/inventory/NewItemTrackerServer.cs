namespace Tarvel.Infrastructure;

/// <summary>Marks what a player has not looked at yet. A mark is a path of names joined with "/", such as "collections/cards/1001".</summary>
[ProfileBlock("NewItem", 1)]
[NetworkSyncId("NewItem")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed class NewItemTrackerServer : NetworkBehaviour, ProfileContainer
{
    internal const char Separator = '/';

    private readonly SyncSetString newItemTracker = new(isServer: true);

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    public void SetItemAsNew(params string[] itemKeyPath)
    {
        var mark = string.Join(Separator, itemKeyPath);
        if (newItemTracker.Contains(mark))
            return;
        newItemTracker.Add(mark);
        sessionComponent.RequestSave();
    }

    public void ViewSingleItemParams(params string[] itemKeyPath) => Remove(string.Join(Separator, itemKeyPath));

    /// <summary>Removes one mark. The reply is always true, and follows the change.</summary>
    [NetworkRPC]
    public void ViewSingleItem(string[] itemKeyPath, Action<bool> onViewed)
    {
        ViewSingleItemParams(itemKeyPath);
        AfterNextSync(onViewed, true);
    }

    /// <summary>Removes every mark that starts with the text.</summary>
    [NetworkRPC]
    public void ViewItems(string viewedItemPath)
    {
        foreach (var mark in newItemTracker.Where(mark => mark.StartsWith(viewedItemPath, StringComparison.Ordinal)).ToArray())
            Remove(mark);
    }

    public void ImportState(SimpleJsonReader? reader) => reader?.GetPropertyAsCollection("new", newItemTracker);

    public void ExportState(SimpleJsonWriter writer) => writer.AddProperty("new", newItemTracker);

    private void Remove(string mark)
    {
        if (newItemTracker.Remove(mark))
            sessionComponent.RequestSave();
    }
}
