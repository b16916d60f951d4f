/*
 * Turns a table of masks into one 40 by 40 sprite recipe each. All pairs every row with a callback
 * to Paint, so a mask is painted only when its recipe's callback runs. Paint lays one shared face
 * outline in the row's colour, then stacks the rim, the headpiece, the brows with the nose, and
 * the openings over it. The rows hold only names, colours and SVG path text, so a new emote in the
 * same style needs a row and no new code.
 */
using static Art.Carving;

namespace Art;

/// <summary>Emotes are carved theatre masks, each in a colour and with a headpiece of its own.</summary>
public static class Emotes
{
    /// <summary>
    /// Symmetrical about x = 20, the axis that BothSides mirrors on, so mirrored features sit
    /// evenly on it.
    /// </summary>
    private const string Face = "M20 8Q28 9 34 6C37 20 31 34 20 38C9 34 3 20 6 6Q12 9 20 8Z";

    /// <summary>
    /// The mouth is used just as written, so its path has to span both halves of the face; that
    /// also lets it be lopsided, as in wink and bored.
    /// </summary>
    private static readonly Mask[] Masks =
    [
        new(
            "smile",
            Metals.Ivory,
            "M22 19Q26 13 31 18Q26 17 22 19Z",
            "M23 13Q27 10 31 13",
            "M12 26Q20 30 28 26Q20 37 12 26Z",
            "M20 11L16 6L20 1L24 6Z"
        ),
        new(
            "laugh",
            "amber",
            "M22 18Q26 11 32 17Q26 15 22 18Z",
            "M23 12Q27 8 32 12",
            "M10 23Q20 28 30 23Q27 35 20 35T10 23Z",
            "M20 9Q22 0 31 2Q37 4 37 10Q31 4 29 10Z"
        ),
        new(
            "sad",
            "ice",
            "M22 16Q28 16 31 21Q24 22 22 16ZM28 23Q31 28 28 29Q25 28 28 23Z",
            "M22 11Q26 15 32 15",
            "M14 33Q20 22 26 33Q20 30 14 33Z",
            "M31 6Q40 8 38 22Q36 13 32 12Z"
        ),
        new(
            "angry",
            Metals.Blood,
            "M22 20L32 15Q30 23 22 20Z",
            "M22 17L32 11",
            "M12 31L15 26L17 29L18 26H22L23 29L25 26L28 31Q20 34 12 31Z",
            "M26 9Q33 7 34 1Q40 8 33 14Z"
        ),
        new(
            "surprised",
            "jade",
            SvgPaths.Ellipse(26.5f, 18, 3.6f, 4),
            "M23 12Q27 8 31 12",
            SvgPaths.Ellipse(20, 30.5f, 3.6f, 4.6f),
            "M22 9L26 1L28 9L35 2L33 10Z"
        ),
        new(
            "wink",
            Metals.Opal,
            "M22 19Q26 13 31 17Q27 21 22 19Z",
            "M23 12Q27 9 31 12",
            "M13 28Q22 30 29 24Q24 37 13 28Z",
            "M26 9Q28 1 38 1Q37 9 30 11Z"
        )
        {
            LeftEye = "M9 17Q14 19 18 17Q14 22 9 17Z",
        },
        new("bored", "stone", "M22 18H32Q27 22 22 18Z", "M22 16H32", "M15 30L26 28.5V30.5L15 31.6Z", "M20 6Q28 7 35 4V8Q28 11 20 10Z"),
    ];

    public static IEnumerable<SpriteRecipe> All() =>
        Masks.Select(mask => new SpriteRecipe($"emote-{mask.Name}", 40, 40, picture => Paint(picture, mask), 5));

    private static void Paint(Picture picture, Mask mask)
    {
        var lacquer = Enamel with
        {
            Ramp = mask.Colour,
            Relief = 0.5f,
            Swell = 0.35f,
            Softness = 0.3f,
            Gain = 1,
            Gloss = 0.4f,
            Shadow = 1,
            ShadowSize = 1,
        };
        // A mask with a LeftEye gets both eyes as written, and one without gets its right eye
        // mirrored: the smile's corner at x = 22 returns at 2 * 20 - 22 = 18.
        Shape[] eyes = mask.LeftEye is { } left ? [Shape.OfPath(mask.Eye), Shape.OfPath(left)] : [BothSides(mask.Eye)];
        Shape[] openings = [.. eyes, Shape.OfPath(mask.Mouth)];
        // Each layer goes over the ones before it, so the rim follows the face whose edge it
        // trims, and eyes and mouth come last to stay uncovered. The nose is the literal path
        // beside the brows and shares their softer shadow.
        picture
            .Lay(lacquer, Face)
            .Wire(Metal with { ShadowSize = 0.4f }, Face, 1.1f)
            .Lay(Metal with { Swell = 0.4f, ShadowSize = 0.6f }, BothSides(mask.Headpiece))
            .Lay(
                lacquer with
                {
                    Shadow = 0.6f,
                    ShadowSize = 0.7f,
                },
                BothSides(mask.Brow) with
                {
                    Stroke = 1.7f,
                },
                Shape.OfPath("M20 15L22.6 24L20 25.4L17.4 24Z")
            )
            .Lay(Lacquer with { Shadow = 0.5f, ShadowSize = 0.4f, Gain = 0.3f, Gloss = 0 }, openings);
    }

    private static Shape BothSides(string path) => new() { Path = path, Mirror = 20 };

    /// <summary>Eye, brow and headpiece are outlines for the right side; they are mirrored for the left.</summary>
    private sealed record Mask(string Name, string Colour, string Eye, string Brow, string Mouth, string Headpiece)
    {
        /// <summary>
        /// Null means that the left eye is the mirrored Eye; of these masks only the wink sets it.
        /// </summary>
        public string? LeftEye { get; init; }
    }
}
