namespace Tarvel.Vision;

/// <summary>A corner in a picture.</summary>
/// <param name="Angle">In radians, clockwise.</param>
/// <param name="Size">The diameter of the patch that its descriptor describes, in pixels.</param>
internal readonly record struct Keypoint(Vector2 Position, float Angle, float Size);
