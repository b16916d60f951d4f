/// <summary>Shows the player's own name in the label beside it.</summary>
public sealed class DisplayNameText : Component
{
    protected override void OnEnabled()
    {
        Show();
        if (LocalPlayer.User is { } user)
            this.WhileActive.Subscribe(() => user.OnOfflineDataChanged += Show, () => user.OnOfflineDataChanged -= Show);
    }

    private void Show() => Object.Get<Label>()!.Text = Client.User?.DisplayName?.BaseName ?? "";
}
