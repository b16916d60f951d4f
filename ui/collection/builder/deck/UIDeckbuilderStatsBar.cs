using System.Globalization;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>One line of the deck's statistics: an icon, a bar and a number.</summary>
public sealed class UIDeckbuilderStatsBar
{
    private const int FullCount = 10;

    private readonly Slider barImage = new() { Maximum = FullCount };

    public Image icon { get; } = new() { KeepsAspect = true };

    public Label countText { get; } = new();

    public SceneObject Build(string iconName, string fill)
    {
        icon.Sprite = Sprites[iconName];
        return new SceneObject("Bar") { Rect = Top(40) }.With(
            Picture(At(0, 0.5f, 38, 38), icon),
            Kit.ProgressBar(At(0, 0.5f, 172, 20, x: 46), barImage, fill),
            Kit.Title(countText, Right(38), 28, alignment: TextAlignment.MiddleRight)
        );
    }

    public void Show(int count)
    {
        barImage.Value = Math.Min(count, FullCount);
        barImage.Fill!.IsActive = count > 0;
        countText.Text = count.ToString(CultureInfo.InvariantCulture);
    }
}
