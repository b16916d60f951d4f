using Tarvel.Infrastructure;

/// <summary>Shows the player's own tag in the label beside it, or "#" while there is none.</summary>
public sealed class PuidText : Component
{
    protected override void OnEnabled()
    {
        Show(LocalPlayer.User?.Puid);
        if (LocalPlayer.User is { } user)
            this.WhileActive.Subscribe(() => user.OnPuidChanged += Show, () => user.OnPuidChanged -= Show);
    }

    private void Show(string? puid) => Object.Get<Label>()!.Text = string.IsNullOrEmpty(puid) ? "#" : PuidUtils.FormatPuid(puid);
}
