namespace Engine.UI;

/// <summary>One glyph at the size in pixels at which it is drawn, in white; or, with a style, what lies below and around it.</summary>
/// <param name="Quarter">
/// Quarters of a pixel, 0 to 3, by which the pen stands right of a whole pixel. Quads on whole pixels are sharp, and the
/// quarters keep the letters of small text evenly apart.
/// </param>
public readonly record struct GlyphKey(FontFace Face, float PixelSize, ushort Glyph, GlyphStyle Style = default, byte Quarter = 0);
