using System.Numerics;

namespace Engine.UI;

/// <summary>Where a glyph stands in an atlas, and where to draw it.</summary>
/// <param name="Texture">Absent for a blank.</param>
/// <param name="Uv">From 0 to 1, from the lower left.</param>
/// <param name="Offset">From the whole pixel at the pen, on the baseline, to the lower left corner of the quad, in pixels.</param>
/// <param name="Size">Of the quad, in pixels.</param>
public readonly record struct GlyphImage(Texture? Texture, Rect Uv, Vector2 Offset, Vector2 Size);
