using Tarvel.Infrastructure;

/// <summary>A plain entry for a list of players. No screen uses it: the social panel has <see cref="SocialPlayerView"/>.</summary>
public sealed class SocialListEntryUI : Component
{
    private const float SelectedAlpha = 0.25f;

    public required Image SelectedTint { get; init; }

    public required Image OnlineStatus { get; init; }

    public required Label DisplayNameBase { get; init; }

    public required Label Activity { get; init; }

    public void UpdateState(DisplayName displayName, bool online, PublicPlayerActivity activity)
    {
        DisplayNameBase.Text = displayName.BaseNameOrUnknown;
        OnlineStatus.Color = online ? new Color(0, 1, 0) : new Color(1, 0, 0);
        Activity.Text = online ? activity.ToString() : "";
    }

    public void MarkAsSelected(bool selected) => SelectedTint.Alpha = selected ? SelectedAlpha : 0;
}
