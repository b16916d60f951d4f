namespace Engine.UI;

/// <summary>Identifies a rasterised glyph: the white letter or, with a style, its outline and shadow.</summary>
/// <param name="Quarter">The pen's subpixel offset, in quarter pixels (0 to 3). It keeps small text evenly spaced while its quads
/// lie on whole pixels.</param>
public readonly record struct GlyphKey(FontFace Face, float PixelSize, ushort Glyph, GlyphStyle Style = default, byte Quarter = 0);
