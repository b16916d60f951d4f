namespace Tarvel;

/// <summary>Marks a key frame that <see cref="RelocVisualiser"/> has drawn.</summary>
public sealed class RelocKeyFrame : Component
{
    public bool best { get; set; }
}
