using System.Numerics;

/// <summary>What a card's face shows, calculated once for each definition. Lane cards read their corners from it.</summary>
public sealed class RenderData
{
    /// <summary>
    /// The card's id, the show flags, 0, and two packed words that describe the corners of its lane card.
    /// </summary>
    public required int[] m_dat { get; init; }

    /// <summary>One for each keyword: the middle of its box, then its width and height, from the middle of the rules text.</summary>
    public Vector4[]? m_boxdata { get; internal set; }

    /// <summary>Entries of <see cref="Keywords"/>, in the order of the text.</summary>
    public byte[]? m_keyworddata { get; init; }

    /// <summary>The rules text with its keywords in brackets.</summary>
    public required string m_desc { get; init; }

    public int ID => m_dat[0];

    /// <summary>Bit i shows the i-th object of a <see cref="UI3DCard"/>.</summary>
    public int ShowFlags => m_dat[1];
}
