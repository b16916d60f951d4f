/*
 * Holds two to eight colours as three vectors, one per channel, so that At can look up eight
 * pixels with a shuffle instead of a table in memory. Text reaches the constructor through
 * TryParse, which first replaces a name from Ramps by its colours. A finished ramp does not
 * change, so it can be shared.
 */
using System.Runtime.Intrinsics;
using Newtonsoft.Json;

namespace Art;

/// <summary>
/// The colours that a material takes from deep shade to glint: up to eight, written one after another
/// ("#070818 #252C52 …") or by a name from <see cref="Ramps"/>.
/// </summary>
[JsonConverter(typeof(TextConverter<Ramp>))]
public sealed class Ramp : IParsable<Ramp>
{
    private readonly Wide red;
    private readonly Wide green;
    private readonly Wide blue;
    private readonly int steps;

    public Ramp(params ReadOnlySpan<Colour> colours)
    {
        if (colours.Length is < 2 or > 8)
            throw new ArgumentException("A ramp has two to eight colours");
        steps = colours.Length - 1;
        // Slots after the last colour repeat it, which leaves no element unset.
        for (var i = 0; i < 8; i++)
        {
            var colour = colours[Math.Min(i, steps)];
            red = red.WithElement(i, colour.Red);
            green = green.WithElement(i, colour.Green);
            blue = blue.WithElement(i, colour.Blue);
        }
    }

    public static implicit operator Ramp(string text) => Parse(text, null);

    /// <summary>The colour at a value from 0 to 1.</summary>
    public WideColour At(Wide value)
    {
        // Stopping at 0.9999 keeps next within the last colour. With five colours steps is 4: 0.6
        // gives place 2.4, so 60% of colour 2 and 40% of colour 3, while 1 gives 3.9996, almost
        // wholly colour 4.
        var place = Clamp(value, 0, 0.9999f) * steps;
        var step = Whole(place);
        var next = step + WholeWide.One;
        var rest = place - Real(step);
        return new(
            Mix(Vector256.Shuffle(red, step), Vector256.Shuffle(red, next), rest),
            Mix(Vector256.Shuffle(green, step), Vector256.Shuffle(green, next), rest),
            Mix(Vector256.Shuffle(blue, step), Vector256.Shuffle(blue, next), rest)
        );
    }

    public static Ramp Parse(string text, IFormatProvider? provider) =>
        TryParse(text, provider, out var ramp)
            ? ramp
            : throw new FormatException($"'{text}' is not a ramp: write a known name, or colours with spaces between them");

    public static bool TryParse(string? text, IFormatProvider? provider, out Ramp ramp)
    {
        // Stays null when the method returns false, despite the non-null type.
        ramp = null!;
        if (text is null)
            return false;
        if (Ramps.All.TryGetValue(text, out var known))
            text = known;
        // Exactly one space may part the colours: a double space yields an empty word, which
        // Colour rejects.
        var words = text.Split(' ');
        var colours = new Colour[words.Length];
        for (var i = 0; i < words.Length; i++)
            if (!Colour.TryParse(words[i], provider, out colours[i]))
                return false;
        // Checked here so that a wrong count returns false instead of throwing from the
        // constructor.
        if (colours.Length is < 2 or > 8)
            return false;
        ramp = new(colours);
        return true;
    }
}
