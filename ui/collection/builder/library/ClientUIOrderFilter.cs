using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>The shield of one order above the card grid. The chosen one grows and glows.</summary>
public sealed class ClientUIOrderFilter(Order order) : Component
{
    private const float ChosenScale = 70f / 52;
    private const float GrowSeconds = 0.14f;

    private readonly Image icon = new(order.Icon()) { KeepsAspect = true };
    private readonly CanvasGroup glow = new() { Alpha = 0, BlocksPointer = false };

    public Toggle toggleButton { get; } = new();

    /// <summary>The element filters that are offered below this order.</summary>
    public ClientUIOrderFilterSubElement[] elements { get; } =
    [.. CardLibraryFilter.ElementsOf(order).Select(static element => new ClientUIOrderFilterSubElement(element, element.Icon()))];

    public SceneObject Build(RectPlacement rect)
    {
        var light = Kit.Glow(Center(120, 110), order.Colour()).With(Kit.Glow(Center(90, 90), new Color(1, 1, 1, 0.7f)));
        light.Add(glow);
        var shield = Kit.Pressable(order.ToString(), rect, toggleButton, Picture(Fill(), icon));
        shield.Add(light).MoveToFirst();
        shield.Get<PointerResponse>()!.HoverScale = 1.08f;
        shield.Add(this);
        return shield.WithTooltip(order.ToString());
    }

    protected override void OnUpdate()
    {
        var grown = glow.Alpha.MoveTowards(toggleButton.IsOn ? 1 : 0, Clock.UnscaledStep / GrowSeconds);
        if (grown == glow.Alpha)
            return;
        glow.Alpha = grown;
        Placement.LocalScale = new Vector3(float.Lerp(1, ChosenScale, Ease.Out.At(grown)));
    }

    public sealed record ClientUIOrderFilterSubElement(Element element, Sprite elementIcon);
}
