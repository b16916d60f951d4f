using System.Numerics;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>
/// A tile that can be chosen: a picture over a name plate, with a warning band and a badge. The chosen one grows and glows.
/// </summary>
public sealed class FrontEndImageToggle : Component
{
    private const float Radius = 12;
    private const float PlateHeight = 54;
    private const float ChosenScale = 1.045f;
    private const float GrowSeconds = 0.14f;

    private Routine? growing;

    public CardArtImage backgroundImage { get; } = new() { CornerRadius = Radius, Focus = new Vector2(0.5f, 0.63f) };

    public UmBongo backgroundImageEffects { get; } = new() { colour = 0, brightness = -0.3f };

    public Label text { get; } = new() { Wraps = false };

    public Toggle toggle { get; } = new();

    /// <summary>Tints the name plate, which is grey otherwise.</summary>
    public UIRecolourer recolourer { get; } = new();

    public SceneObject subTextBackground { get; private set; } = null!;

    public Label subText { get; } = new();

    public SceneObject border { get; private set; } = null!;

    public UIUnseenBadge unseenBadge { get; } = new() { isCounter = false, unseenEntryCount = new() };

    /// <summary>Holds the name, and whatever a screen adds beside it.</summary>
    public SceneObject bottomPanel { get; private set; } = null!;

    public SceneObject Build(Vector2 size)
    {
        border = Halo(Fill(-24), Color32.Parse("#FFB040")).With(Outline(Fill(19), Color32.Parse("#FFF8E4"), Radius + 5, 6)).Hidden();
        subTextBackground = Picture(
                Bottom(32),
                new Image(),
                Blend(Color32.Parse("#9C161A"), Color32.Parse("#8C141870"), isHorizontal: true)
            )
            .With(
                Kit.Icon("warning", At(0, 0.5f, 24, 24, x: 12)),
                Kit.Text(subText, Fill(42, 0, 40, 0), 17, alignment: TextAlignment.MiddleLeft)
            );
        subText.Font = World.Current.Get<Lettering>().Bold;

        // The mask cuts off the picture's lower rounded corners.
        var window = new SceneObject("Window") { Rect = Fill(0, 0, 0, PlateHeight), Components = [new RectMask()] }.With(
            Picture(Fill(0, 0, 0, -2 * Radius), backgroundImage, backgroundImageEffects),
            Shades.Edge(Bottom(56), Shades.Side.Bottom, 0.6f),
            subTextBackground
        );
        var tint = new UIColour { Colour = Color32.Parse("#76767E") };
        recolourer.uiColours = [tint];
        var plate = new CoverImage { CornerRadius = Radius };
        bottomPanel = new SceneObject("Name") { Rect = Bottom(PlateHeight) }.With(
            Shape(Top(2), Palette.Hairline, 0),
            Kit.Title(text, Fill(14, 2, 14, 0), 23, alignment: TextAlignment.MiddleLeft)
        );

        var body = new SceneObject("Body") { Rect = Fill() }.With(
            border,
            Shape(Fill(), Palette.Panel, Radius),
            Picture(Bottom(PlateHeight + Radius), plate, tint, Blend(new Color(0.2f, 0.2f, 0.24f), new Color(0.75f, 0.75f, 0.75f))),
            window,
            Outline(Fill(), Palette.Hairline, Radius),
            bottomPanel,
            Kit.Badge(At(1, 1, 36, 36, 8, 8), unseenBadge)
        );
        var tile = Kit.Pressable("Tile", Center(size.X, size.Y), toggle, body);
        body.Get<UITintMulticaster>()!.broadcastList = [];
        tile.Get<PointerResponse>()!.HoverScale = 1.02f;
        tile.Get<PointerResponse>()!.PressDepth = 0.02f;
        tile.Add(recolourer);
        tile.Add(this);
        toggle.Changed += ShowState;
        return tile;
    }

    public void AddOnValueChangedHandler(Action<bool> onValueChangedHandler) => toggle.Changed += onValueChangedHandler;

    protected override void OnEnabled() => Placement.LocalScale = new Vector3(toggle.IsOn ? ChosenScale : 1);

    private void ShowState(bool isOn)
    {
        border.IsActive = isOn;
        if (!IsLive)
            return;
        var from = Placement.LocalScale;
        var to = new Vector3(isOn ? ChosenScale : 1);
        growing?.Stop();
        growing = Run(Tween.Over(GrowSeconds, t => Placement.LocalScale = Vector3.Lerp(from, to, Ease.Out.At(t))));
    }
}
