using System.Numerics;

namespace Engine.UI;

/// <summary>
/// What is drawn around a glyph. Lengths are parts of the font size, so a title keeps its look at every size. The colour
/// of the text multiplies it, too.
/// </summary>
public readonly record struct GlyphStyle
{
    public float OutlineWidth { get; init; }

    public Color32 OutlineColor { get; init; }

    /// <summary>Right and up.</summary>
    public Vector2 ShadowOffset { get; init; }

    public float ShadowBlur { get; init; }

    public Color32 ShadowColor { get; init; }
}

/// <summary>One glyph at the size in pixels at which it is drawn, in white; or, with a style, what lies below and around it.</summary>
/// <param name="Quarter">
/// Quarters of a pixel, 0 to 3, by which the pen stands right of a whole pixel. Quads on whole pixels are sharp, and the
/// quarters keep the letters of small text evenly apart.
/// </param>
public readonly record struct GlyphKey(FontFace Face, float PixelSize, ushort Glyph, GlyphStyle Style = default, byte Quarter = 0);

/// <summary>Where a glyph stands in an atlas, and where to draw it.</summary>
/// <param name="Texture">Absent for a blank.</param>
/// <param name="Uv">From 0 to 1, from the lower left.</param>
/// <param name="Offset">From the whole pixel at the pen, on the baseline, to the lower left corner of the quad, in pixels.</param>
/// <param name="Size">Of the quad, in pixels.</param>
public readonly record struct GlyphImage(Texture? Texture, Rect Uv, Vector2 Offset, Vector2 Size);
