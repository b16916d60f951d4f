using System.Numerics;

namespace Engine.UI;

/// <summary>A glyph's place in the atlas, and the quad to draw it with.</summary>
/// <param name="Texture">The atlas page. Null for a blank glyph.</param>
/// <param name="Uv">The texture coordinates, from the bottom left.</param>
/// <param name="Offset">From the pen's whole pixel on the baseline to the quad's bottom left, in pixels.</param>
/// <param name="Size">The size of the quad, in pixels.</param>
public readonly record struct GlyphImage(Texture? Texture, Rect Uv, Vector2 Offset, Vector2 Size);
