namespace Tarvel;

/// <summary>Marks a triangulated point that <see cref="InitVisualiser"/> has drawn.</summary>
public sealed class InitTriangulation : Component
{
    /// <summary>In degrees.</summary>
    public float parallax { get; set; }

    public FlowPointState state { get; set; }
}
