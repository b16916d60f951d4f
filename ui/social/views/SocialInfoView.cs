using Tarvel.Infrastructure;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>A page of the social panel about one player: portrait, name, tag, a line of status, and buttons.</summary>
public abstract class SocialInfoView(ClientSocialPanelController socialController) : Component
{
    protected readonly Label statusText = new() { Wraps = false };

    private const float Middle = ClientSocialPanelController.Width / 2 + 4;

    private readonly SocialPortrait portrait = new();
    private readonly Label playerNameText = new() { Truncates = true };
    private readonly Label tagText = new();

    protected ClientSocialPanelController SocialController => socialController;

    protected FriendListClient FriendList => socialController.FriendList!;

    /// <summary>Shows what may have changed since the view was opened. It may return to the list.</summary>
    public abstract void Refresh();

    public SceneObject Build()
    {
        var backButton = new Button { OnClick = socialController.ReturnToListView };
        var back = Kit.RoundButton("previous", FromTopLeft(24, 18, 52, 52), backButton);
        back.Name = "Back to list";
        back.Add(new UIAndroidBackButton { backOrCloseButton = backButton });
        var name = Kit.Gilt(playerNameText, Around(Middle, 320, 440, 58), 46);
        playerNameText.IsAllCaps = false;
        playerNameText.Tracking = 0;
        return new(GetType().Name)
        {
            Rect = Fill(),
            IsActive = false,
            Components = [this],
            Children =
            [
                Shades.Rays(Around(Middle, 170, 340), Color32.Parse("#FFC06080")),
                Kit.Icon("laurel", Around(Middle, 182, 286, 249)),
                portrait.Build(Around(Middle, 168, 190)),
                name,
                Caption(tagText, Around(Middle, 362, 400, 26), 19),
                Kit.Rule(Around(Middle, 390, 400, 1)),
                Kit.Text(statusText, Around(Middle, 420, 440, 34), 22),
                Kit.Column(FromTopLeft(Middle - 150, 462, 300, 0), gap: 15, BuildButtons()),
                back,
            ],
        };
    }

    /// <summary>Declares the first of the buttons under the status, which is larger than the others.</summary>
    protected static SceneObject MainButton(string text, Button button, string style) => Kit.Button(text, Top(68), button, style);

    protected static SceneObject OtherButton(string text, Button button, string style) => Kit.Button(text, Top(58), button, style);

    /// <summary>Declares the buttons under the status, from the top.</summary>
    protected abstract SceneObject[] BuildButtons();

    protected void ShowPlayer(string? puid, DisplayName? name, int? heroCardID = null)
    {
        playerNameText.Text = name.BaseNameOrUnknown;
        tagText.Text = PuidUtils.FormatPuid(puid) ?? "";
        portrait.Show(FriendList.FindFriend(puid), heroCardID);
    }
}
