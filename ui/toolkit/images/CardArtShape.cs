/// <summary>Which part of a card's art a sprite shows.</summary>
public enum CardArtShape
{
    /// <summary>All of it, 256 × 358 units.</summary>
    Whole,

    /// <summary>A band of 256 × 64 units across the subject, for rows of a list.</summary>
    Strip,

    /// <summary>216 × 216 units around the subject.</summary>
    Square,

    /// <summary>A circle of 184 units around the subject, transparent outside.</summary>
    Avatar,

    /// <summary>A hero without its background. Keep its aspect ratio and anchor it at the bottom centre.</summary>
    HeroCutOut,

    /// <summary>
    /// The upper 260 × 260 units of a <see cref="HeroCutOut"/>: the head, with all that it wears, and the shoulders. What the
    /// hero holds is left out.
    /// </summary>
    HeroBust,
}
