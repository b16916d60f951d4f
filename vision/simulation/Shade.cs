namespace Tarvel.Vision;

/// <summary>Uneven light: it falls off from one line to another. If the lines are close together, that is the edge of a shadow.</summary>
/// <param name="Start">Where the light is full, and beyond. In frame pixels.</param>
/// <param name="End">Where it is lowest, and beyond. In frame pixels.</param>
/// <param name="Darkest">The lowest brightness, as a share of the full one.</param>
public readonly record struct Shade(Vector2 Start, Vector2 End, float Darkest);
