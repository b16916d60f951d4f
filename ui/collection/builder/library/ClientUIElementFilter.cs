using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>One gem of the bar below the chosen order. It shows another element for each order.</summary>
public sealed class ClientUIElementFilter
{
    public Image icon { get; } = new() { KeepsAspect = true };

    public Toggle toggleButton { get; } = new();

    public SceneObject Build(RectPlacement rect)
    {
        var ring = Kit.Glow(Fill(-22), Palette.Gold).With(Outline(Fill(20), Color32.Parse("#FFF8E4"), float.MaxValue, 3)).Hidden();
        var gem = Kit.Pressable("Element", rect, toggleButton, Picture(Fill(), icon));
        gem.Add(ring).MoveToFirst();
        gem.Add(new ToggleLook { Toggle = toggleButton, ShownWhenOn = ring });
        gem.Get<PointerResponse>()!.HoverScale = 1.08f;
        return gem;
    }
}
