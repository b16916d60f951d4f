using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>Another player's picture: the hero of their last match, else their avatar, else a plain figure.</summary>
internal sealed class SocialPortrait
{
    private readonly CoverImage avatar = new();
    private readonly CardArtImage hero = new() { Shape = CardArtShape.Avatar, CornerRadius = float.MaxValue };
    private readonly SceneObject placeholder = Kit.Icon("profile", Stretch(0.76f, 0.76f, 0.12f, 0.1f));

    public SceneObject Build(RectPlacement rect)
    {
        var portrait = Kit.Avatar(rect, avatar);
        avatar.Object.Parent!.With(placeholder, ScreenParts.Picture(Fill(), hero));
        return portrait;
    }

    /// <param name="friend">Null for a player who is not a friend. Only friends' avatars are known.</param>
    public void Show(FriendClient? friend, int? heroCardID = null)
    {
        hero.CardID = heroCardID;
        avatar.Sprite = friend?.GetAvatar() is { } icon ? ScreenParts.Sprites[icon] : null;
        avatar.IsEnabled = avatar.Sprite is not null;
        placeholder.IsActive = !avatar.IsEnabled;
    }
}
