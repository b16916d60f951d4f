using System.Numerics;

namespace Engine.UI;

/// <summary>The outline and shadow of text. Lengths are fractions of the font size. The text's colour multiplies both colours.</summary>
public readonly record struct GlyphStyle
{
    public float OutlineWidth { get; init; }

    public Color32 OutlineColor { get; init; }

    /// <summary>The offset of the shadow. Positive values move it right and up.</summary>
    public Vector2 ShadowOffset { get; init; }

    public float ShadowBlur { get; init; }

    public Color32 ShadowColor { get; init; }
}
