namespace Tarvel;

/// <summary>Marks the object of a map point, and holds its latest record.</summary>
public sealed class MapPointBehaviour : Component
{
    public MapPoint data { get; set; }

    /// <summary>The point's patch; null while it is drawn without one.</summary>
    public PixelTexture? texture { get; set; }

    protected override void OnDestroyed() => texture = null;
}
