namespace Tarvel;

/// <summary>Marks the camera of one hypothesis that <see cref="InitVisualiser"/> has drawn.</summary>
public sealed class InitCamera : Component
{
    public Vector3 pointInPlane { get; set; }
}
