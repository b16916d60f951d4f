using System.Globalization;

namespace Engine;

/// <summary>A colour with byte channels, as used in vertices and on the network.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A = 255)
{
    /// <summary>Parses "#RRGGBB" or "#RRGGBBAA". The number sign is optional.</summary>
    public static bool TryParse(string? text, out Color32 color)
    {
        color = default;
        var digits = text.AsSpan().TrimStart('#');
        if (
            digits.Length is not (6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
        )
            return false;
        if (digits.Length == 6)
            value = value << 8 | 255;
        color = new Color32((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    public static Color32 Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"'{text}' is not a colour such as #20C0FF");

    public static explicit operator Color32(Color color) => new(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

    // NaN fails the comparison and gives 0.
    private static byte ToByte(float channel) => channel > 0 ? (byte)(Math.Min(channel, 1) * 255 + 0.5f) : (byte)0;

    /// <summary>Returns the colour in the form that <see cref="Parse"/> reads.</summary>
    public override string ToString() => A == 255 ? $"#{R:X2}{G:X2}{B:X2}" : $"#{R:X2}{G:X2}{B:X2}{A:X2}";
}
