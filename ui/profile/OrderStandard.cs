using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>A hanging banner that shows the player's level in one order.</summary>
internal sealed class OrderStandard(Order order, int artCardID) : Component
{
    private const float Middle = 70;
    private const float UnrollSeconds = 0.35f;
    private const float FillSeconds = 0.5f;

    private readonly UILevelSlider slider = new()
    {
        order = order,
        xpSlider = new(),
        xpText = new(),
        levelText = new(),
    };

    public SceneObject Build()
    {
        var art = new CardArtImage { CardID = artCardID, Shape = CardArtShape.Whole };
        var shade = Color.Lerp(order.Colour(), Color.Black, 0.75f);
        var name = Kit.Title(order.ToString().ToUpperInvariant(), Around(Middle, 282, 94, 32), 21);
        name.Get<Label>()!.Wraps = false;
        var experience = Caption(slider.xpText, Around(Middle, 449, 100, 26), 18);
        slider.xpText.Color = Palette.Cream;
        slider.xpText.Tracking = 0;

        // It hangs from its rod, so the top edge stays in place while it unrolls.
        return new(order.ToString())
        {
            Rect = FromTopLeft(0, 0, 140, 548),
            Components = [slider, this],
            Children =
            [
                Picture(Fill(), new Image(Sprites[$"standard-{order.ToString().ToLowerInvariant()}"])),
                Picture(FromTopLeft(14, 19, 112, 190), art),
                Picture(FromTopLeft(14, 160, 112, 50), new Image(), Blend(shade, shade with { A = 0 })),
                Picture(FromTopLeft(14, 210, 112, 50), new Image(), Blend(shade with { A = 0 }, shade)),
                Picture(Around(Middle, 222, 84), new Image(order.Icon()) { KeepsAspect = true }),
                name,
                Caption(new Label("LEVEL"), Around(Middle, 321, 100, 22), 14),
                Kit.Gilt(slider.levelText, Around(Middle, 364, 100, 80), 72),
                Kit.ProgressBar(Around(Middle, 424, 88, 16), slider.xpSlider),
                experience,
            ],
        };
    }

    /// <summary>Shows the level, unrolls the banner after a delay, and then fills its bar.</summary>
    public IEnumerator<Wait?> Unroll(OnlineUserClient user, float delaySeconds)
    {
        slider.Set(user.GetOrderLevel(slider.order), user.orderCurve);
        var progress = slider.xpSlider.Value;
        slider.xpSlider.Value = 0;
        Placement.LocalScale = new Vector3(1, 0, 1);
        yield return Wait.Seconds(delaySeconds);
        yield return Run(Tween.Over(UnrollSeconds, t => Placement.LocalScale = new Vector3(1, Ease.Out.At(t), 1)));
        yield return Run(Tween.Over(FillSeconds, t => slider.xpSlider.Value = progress * Ease.Out.At(t)));
    }
}
