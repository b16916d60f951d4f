namespace Engine.UI;

/// <summary>Shows of what is below it only the part that the graphic beside it covers.</summary>
public sealed class ShapeMask : Component, ISurroundings
{
    /// <summary>The graphic itself is seen, too.</summary>
    public bool ShowsGraphic { get; set; } = true;

    protected override void OnEnabled() => Stage.Of(World).MarkOrder();

    protected override void OnDisabled() => Stage.Of(World).MarkOrder();
}
