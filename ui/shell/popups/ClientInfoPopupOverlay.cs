using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>
/// A full-screen announcement: a title on a ribbon, a picture, two lines of rich text and perhaps a button. The button,
/// a click anywhere, Return and Escape end it.
/// </summary>
public abstract class ClientInfoPopupOverlay : ClientUIFullScreenSequence
{
    /// <summary>Until then it takes no input, so that the click that ended the last popup does not skip this one.</summary>
    private const float AppearSeconds = 0.4f;

    private const float PictureWidth = 400;
    private const float PictureHeight = 310;
    private const float PictureDropWithoutText = 60;

    /// <summary>
    /// The hint stays in its place, and the button moves up. A player who taps there page after page must not press the button.
    /// </summary>
    private const float LiftAboveHint = 38;

    private const float MaxSceneWidth = 720;
    private const float MinSceneAspect = 1.6f;
    private const float CardCornerRadius = 12;

    protected readonly CoverImage image = new() { ReceivesPointer = false };

    private readonly CoverImage portrait = new();
    private readonly Label titleText = new();
    private readonly Label bodyText = new() { Balances = true };
    private readonly Label footerText = new() { Balances = true };
    private readonly Button button = new();
    private readonly Button background = new() { Colors = null };
    private SceneObject ribbon = null!;
    private SceneObject divider = null!;
    private SceneObject hint = null!;
    private SceneObject textsAndButton = null!;
    private SceneObject centerpiece = null!;
    private SceneObject laurel = null!;
    private SceneObject pictureFrame = null!;
    private SceneObject portraitFrame = null!;
    private bool hasLaurel;
    private Action? buttonAction;

    /// <summary>The colour of the light behind the picture.</summary>
    protected virtual Color LightColor => Color32.Parse("#8C6CF0");

    public static IClientUISequenceRunner? RunPopupSequence<T>(
        string? titleText,
        string? bodyText,
        string? footerText,
        Sprite? sprite,
        string? buttonText = null,
        Action? buttonAction = null,
        Action<T>? configureAction = null
    )
        where T : ClientInfoPopupOverlay =>
        QueuePopupSequence(new ClientUISequenceGroup(), titleText, bodyText, footerText, sprite, buttonText, buttonAction, configureAction);

    public static IClientUISequenceRunner? QueuePopupSequence<T>(
        ClientUISequenceGroup sequenceGroup,
        string? titleText,
        string? bodyText,
        string? footerText,
        Sprite? sprite,
        string? buttonText = null,
        Action? buttonAction = null,
        Action<T>? configureAction = null
    )
        where T : ClientInfoPopupOverlay =>
        sequenceGroup.AddSequence<T>(popup =>
        {
            popup.ConfigureText(titleText, bodyText, footerText);
            popup.ConfigureButton(buttonText, buttonAction);
            popup.ConfigureImage(sprite);
            configureAction?.Invoke(popup);
        });

    public void ConfigureText(string? title, string? body, string? footer)
    {
        titleText.Text = title ?? "";
        bodyText.Text = body ?? "";
        footerText.Text = footer ?? "";
        ribbon.IsActive = titleText.Text.Length > 0;
        divider.IsActive = bodyText.Text.Length > 0 && footerText.Text.Length > 0;

        var hasText = bodyText.Text.Length > 0 || footerText.Text.Length > 0;
        centerpiece.Rect.AnchoredPosition = new Vector2(0, hasText ? 0 : -PictureDropWithoutText);
    }

    public void ConfigureButton(string? buttonText, Action? buttonAction)
    {
        this.buttonAction = buttonAction;
        button.Object.IsActive = !string.IsNullOrEmpty(buttonText) || buttonAction is not null;
        button.Object.Get<ButtonFace>()!.Text = string.IsNullOrEmpty(buttonText) ? "OK" : buttonText;

        // An "OK" says by itself how to go on, any other button leads elsewhere.
        hint.IsActive = !string.IsNullOrEmpty(buttonText) || buttonAction is null;
        textsAndButton.Rect.AnchoredPosition = new Vector2(0, hint.IsActive && button.Object.IsActive ? LiftAboveHint : 0);
    }

    public void ConfigureImage(Sprite? sprite)
    {
        image.Sprite = sprite;

        // An avatar's sprite is square, but it is always shown round.
        portrait.Sprite = sprite;
        portraitFrame.IsActive = sprite?.Name.StartsWith("avatar-", StringComparison.Ordinal) == true;
        image.Object.IsActive = sprite is not null && !portraitFrame.IsActive;

        // The sprite of a card back is a full rectangle.
        image.CornerRadius = sprite?.Name.StartsWith("back", StringComparison.Ordinal) == true ? CardCornerRadius : 0;

        // A wide picture is a scene with edges, which needs a frame. Any other is an object, which stands in the laurel.
        var aspect = sprite is null ? 1 : sprite.Size.X / sprite.Size.Y;
        var isScene = aspect > MinSceneAspect;
        var width = Math.Min(PictureHeight * aspect, isScene ? MaxSceneWidth : PictureWidth);
        image.Rect.SizeDelta = new Vector2(width, width / aspect);
        pictureFrame.IsActive = isScene;
        laurel.IsActive = hasLaurel && !isScene;
    }

    /// <summary>How far body and footer are moved up, in layout units, to leave room for buttons below them.</summary>
    protected virtual float TextLift => 0;

    /// <summary>Declares the layout that the variants share.</summary>
    /// <param name="extras">Placed over the picture, in an area of 400 × 310.</param>
    protected SceneObject BuildPopup(bool hasLaurel, params SceneObject[] extras)
    {
        var group = new CanvasGroup();
        button.OnClick = PressButton;
        background.OnClick = Close;
        ribbon = Kit.Icon("ribbon", FromTopLeft(320, 24, 640, 133));
        ribbon.Add(Kit.Gilt(titleText, FromTopLeft(120, 8, 400, 76), 54));
        divider = Kit.Icon("divider", FromTopLeft(460, 574 - TextLift, 360, 24));
        hint = Kit.Text("Tap to Continue", FromTopLeft(440, 668, 400, 28), 17, ((Color)Palette.Quiet) with { A = 0.7f });

        this.hasLaurel = hasLaurel;
        pictureFrame = Kit.Plate("frame", Fill(-8));
        pictureFrame.Get<Image>()!.BorderScale = 0.75f;
        pictureFrame.Get<Image>()!.ReceivesPointer = false;
        var picture = new SceneObject("Picture")
        {
            Rect = Center(PictureWidth, PictureHeight, y: 36),
            Children =
            [
                new("Image")
                {
                    Rect = Center(PictureWidth, PictureHeight),
                    Components = [image],
                    Children = [pictureFrame],
                },
                .. extras,
            ],
        };
        portraitFrame = picture.Add(Kit.Avatar(Center(290, 290), portrait));
        laurel = Kit.Icon("laurel", Center(440, 383, y: 32));
        var body = Kit.Markup(bodyText, FromTopLeft(140, 508 - TextLift, 1000, 68), 32, alignment: TextAlignment.LowerCenter);
        bodyText.Font = World.Get<Lettering>().Names;
        centerpiece = new SceneObject("Centerpiece")
        {
            Rect = Center(UIRoot.Width, UIRoot.Height),
            Children =
            [
                Kit.Glow(Center(1100, 860, y: 30), LightColor with { A = 0.7f }),
                Shades.Rays(Center(1100, 1100, y: 30), Color.Lerp(LightColor, Color.White, 0.45f) with { A = 0.6f }),
                Shades.Spot(At(0.5f, 0, 1300, 300, y: -20), alpha: 0.8f),
                laurel,
                picture,
            ],
        };
        textsAndButton = new SceneObject("Texts and button")
        {
            Rect = Fill(),
            Children =
            [
                body,
                divider,
                Kit.Markup(footerText, FromTopLeft(190, 596 - TextLift, 900, 44), 22, Palette.Quiet, TextAlignment.UpperCenter),
                Kit.Button("OK", FromTopLeft(510, 644, 260, 60), button, ButtonStyle.Gold),
            ],
        };
        var contents = new SceneObject("Contents")
        {
            Rect = Center(UIRoot.Width, UIRoot.Height),
            Children = [centerpiece, ribbon, textsAndButton, hint],
        };
        var appear = new Clip("Appear")
        {
            Tracks =
            [
                Fade(group, (0, 0), (0.2f, 1)),
                Enable(group, (0, false), (AppearSeconds, true)),
                Scale(picture.Placement, (0, 0.6f), (AppearSeconds, 1f, Ease.OutBack)),
                Scale(ribbon.Placement, (0, new Vector3(0.2f, 1, 1)), (AppearSeconds, Vector3.One, Ease.Out)),
            ],
        };

        // Return presses the button if there is one, and else ends the popup as Escape does.
        button.Object.Add(new UIAndroidBackButton { backOrCloseButton = button, Keys = [Key.Return, Key.KeypadEnter] });
        var keysOfBackground = new UIAndroidBackButton
        {
            backOrCloseButton = background,
            Keys = [Key.Escape, Key.Return, Key.KeypadEnter],
            IsLastResort = true,
        };
        var ground = new Image { Color = Color32.Parse("#0A0618") };
        return new("Popup")
        {
            Rect = Fill(),
            Components = [group, new Animator { Clips = [appear], StartsWith = appear.Name }],
            Children = [new("Continue") { Components = [ground, background, keysOfBackground] }, contents],
        };
    }

    private void PressButton()
    {
        Hide();
        buttonAction?.Invoke();
    }

    private void Close()
    {
        ControlSound.Play(ControlSound.Click);
        Hide();
    }
}
