/*
 * Turns "#RRGGBB" text into linear light and back to screen scale. TryParse does the reading;
 * Parse and the conversion from string go through it and throw where it returns false. The hex
 * digits are in screen scale, so ToLinear is applied on the way in and OnScreen applies ToScreen
 * on the way out.
 */
using System.Globalization;
using Newtonsoft.Json;

namespace Art;

/// <summary>A colour in linear light, where adding light and mixing paint are plain sums. Written as "#RRGGBB".</summary>
[JsonConverter(typeof(TextConverter<Colour>))]
public readonly record struct Colour(float Red, float Green, float Blue) : IParsable<Colour>
{
    public static readonly Colour Black = default;
    public static readonly Colour White = new(1, 1, 1);

    /// <summary>
    /// Lets a string literal stand where a Colour is expected; malformed text then throws a
    /// FormatException when the conversion runs.
    /// </summary>
    public static implicit operator Colour(string text) => Parse(text, null);

    public static Colour operator *(Colour colour, float strength) =>
        new(colour.Red * strength, colour.Green * strength, colour.Blue * strength);

    public static Colour Mix(Colour a, Colour b, float amount) =>
        new(WideMaths.Mix(a.Red, b.Red, amount), WideMaths.Mix(a.Green, b.Green, amount), WideMaths.Mix(a.Blue, b.Blue, amount));

    public static Colour Parse(string text, IFormatProvider? provider) =>
        TryParse(text, provider, out var colour) ? colour : throw new FormatException($"'{text}' is not a colour: write #RRGGBB");

    public static bool TryParse(string? text, IFormatProvider? provider, out Colour colour)
    {
        colour = default;
        if (text is not { Length: 7 } || text[0] != '#' || !int.TryParse(text.AsSpan(1), NumberStyles.HexNumber, null, out var bits))
            return false;
        // Six hex digits fill 24 bits, so red needs no mask. "#FF8000" splits into 255, 128 and 0,
        // which become about 1, 0.216 and 0 in linear light.
        colour = new(ToLinear((bits >> 16) / 255f), ToLinear((bits >> 8 & 255) / 255f), ToLinear((bits & 255) / 255f));
        return true;
    }

    /// <summary>The same colour in the screen's own scale, where the finishing steps work.</summary>
    public Colour OnScreen() => new(ToScreen(Red), ToScreen(Green), ToScreen(Blue));

    /// <summary>
    /// A straight piece near black, then a power curve. ToScreen is its inverse, and its limit
    /// 0.0031308 is 0.04045 / 12.92, so the two must change together.
    /// </summary>
    private static float ToLinear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);

    private static float ToScreen(float value) => value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f;
}
