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
