namespace Tarvel;

/// <summary>Marks a guessed camera pose that <see cref="RelocVisualiser"/> has drawn.</summary>
public sealed class RelocCamera : Component;
