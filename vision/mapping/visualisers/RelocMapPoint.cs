namespace Tarvel;

/// <summary>Marks a matched map point that <see cref="RelocVisualiser"/> has drawn.</summary>
public sealed class RelocMapPoint : Component
{
    /// <summary>It fits the final pose.</summary>
    public bool inlier { get; set; }

    /// <summary>The pose was computed from it.</summary>
    public bool model { get; set; }
}
