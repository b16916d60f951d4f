using System.Web;

namespace Tarvel;

/// <summary>Gives access to the deep link that the game was opened with. The link stays pending until it is cleared.</summary>
public sealed class DeepLinkReceiver : Component
{
    public bool IsEventPending() => DevicePlatform.Current.PendingLink is not null;

    /// <summary>
    /// Returns the link's action: "invite" for both "game://invite?from=7" and "https://host/game/invite.html?from=7".
    /// </summary>
    public string GetEventUrlPath()
    {
        if (DevicePlatform.Current.PendingLink is not { } link)
            return "";
        var page = Path.GetFileNameWithoutExtension(link.AbsolutePath.TrimEnd('/'));
        return page.Length > 0 ? page : link.Host;
    }

    /// <summary>Empty for a value that the link lacks.</summary>
    public string GetEventUrlQuery(string paramName) =>
        DevicePlatform.Current.PendingLink is { } link ? HttpUtility.ParseQueryString(link.Query)[paramName] ?? "" : "";

    public void ClearEvent() => DevicePlatform.Current.ClearLink();

    protected override void OnStarted() => Object.SurvivesSceneChange = true;
}
