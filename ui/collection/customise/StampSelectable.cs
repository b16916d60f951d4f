using static Engine.UI.Rects;

/// <summary>One stamp in the picker of <see cref="ClientUserCustomiseUI"/>.</summary>
public sealed class StampSelectable : Component
{
    private readonly Image image = new() { KeepsAspect = true };
    private readonly Button button = new();

    public SceneObject Build()
    {
        var tree = Kit.Pressable("Stamp", Fill(), button, ScreenParts.Picture(Fill(), image));
        tree.Get<PointerResponse>()!.HoverScale = 1.08f;
        tree.Add(this);
        return tree;
    }

    /// <param name="slot">The slot that the stamp is picked for.</param>
    public void Initialise(int slot, Stamp stamp, Action<int, Stamp> onClick)
    {
        Object.WithTooltip(stamp.frontFacingName).Name = stamp.PayoutId;
        image.Sprite = stamp.GetSprite();
        button.OnClick = () => onClick(slot, stamp);
    }
}
