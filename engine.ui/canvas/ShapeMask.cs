namespace Engine.UI;

/// <summary>Clips the graphics below it to the shape of the graphic on the same object.</summary>
public sealed class ShapeMask : Component, IInheritedStateSource
{
    /// <summary>Whether the graphic that gives the shape is drawn too.</summary>
    public bool ShowsGraphic { get; set; } = true;

    protected override void OnEnabled() => Stage.Of(World).MarkOrder();

    protected override void OnDisabled() => Stage.Of(World).MarkOrder();
}
