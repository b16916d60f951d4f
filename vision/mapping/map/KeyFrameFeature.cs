namespace Tarvel;

/// <summary>A corner of a key frame, described at one scale.</summary>
/// <param name="size">The diameter of what is described, in pixels.</param>
/// <param name="angle">Towards the brighter side, in degrees.</param>
/// <param name="response">How pronounced that direction is.</param>
public readonly record struct KeyFrameFeature(Vector2 position, float size, float angle, float response, int level, MapPointId mapPointId);
