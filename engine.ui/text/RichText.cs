using System.Globalization;

namespace Engine.UI;

/// <summary>
/// Parses the tags of rich text: &lt;b&gt;, &lt;i&gt;, &lt;size=20&gt; and &lt;color=#FC0&gt; (or a colour name). Tags can nest,
/// and each needs its closing tag. Anything else stays in the text.
/// </summary>
public static class RichText
{
    // An invisible character that keeps a "<" from opening a tag.
    private const char Guard = '\u2060';

    private static readonly Dictionary<string, Color32> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = new(0, 0, 0),
        ["white"] = new(255, 255, 255),
        ["grey"] = new(128, 128, 128),
        ["silver"] = new(192, 192, 192),
        ["red"] = new(255, 0, 0),
        ["green"] = new(0, 128, 0),
        ["blue"] = new(0, 0, 255),
        ["yellow"] = new(255, 255, 0),
        ["orange"] = new(255, 165, 0),
        ["cyan"] = new(0, 255, 255),
        ["magenta"] = new(255, 0, 255),
        ["lime"] = new(0, 255, 0),
    };

    /// <summary>Escapes untrusted text, such as a player's name, so that tags in it are shown instead of applied.</summary>
    public static string Escape(string text) => text.Contains('<') ? text.Replace("<", "<" + Guard) : text;

    /// <summary>Parses the tag at the start of <paramref name="from"/>. Returns false if there is none.</summary>
    internal static bool TryRead(ReadOnlySpan<char> from, out Tag tag)
    {
        tag = default;
        if (from.Length < 3 || from[0] != '<')
            return false;
        var end = from.IndexOf('>');
        if (end < 2)
            return false;
        var inner = from[1..end];
        var closes = inner[0] == '/';
        if (closes)
            inner = inner[1..];
        var equals = inner.IndexOf('=');
        var name = equals < 0 ? inner : inner[..equals];
        var value = equals < 0 ? default : inner[(equals + 1)..].Trim('"');
        var kind = name switch
        {
            "b" => TagKind.Bold,
            "i" => TagKind.Italic,
            "size" => TagKind.Size,
            "color" => TagKind.Color,
            _ => TagKind.None,
        };
        tag = new Tag(kind, closes, end + 1, 0, default);
        if (kind == TagKind.None || closes)
            return kind != TagKind.None && equals < 0;
        switch (kind)
        {
            case TagKind.Size:
                if (!float.TryParse(value, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var size))
                    return false;
                tag = tag with { Size = size };
                return true;
            case TagKind.Color:
                if (!TryReadColor(value, out var color))
                    return false;
                tag = tag with { Color = color };
                return true;
            default:
                return equals < 0;
        }
    }

    private static bool TryReadColor(ReadOnlySpan<char> text, out Color32 color)
    {
        if (text.Length == 0 || text[0] != '#')
            return Names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);
        color = default;
        var digits = text[1..];
        if (
            digits.Length is not (3 or 4 or 6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
        )
            return false;
        if (digits.Length is 3 or 6)
            value = digits.Length == 3 ? value << 4 | 15 : value << 8 | 255;
        color =
            digits.Length < 5
                ? new Color32(
                    (byte)((value >> 12 & 15) * 17),
                    (byte)((value >> 8 & 15) * 17),
                    (byte)((value >> 4 & 15) * 17),
                    (byte)((value & 15) * 17)
                )
                : new Color32((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    internal enum TagKind : byte
    {
        None,
        Bold,
        Italic,
        Size,
        Color,
    }

    internal readonly record struct Tag(TagKind Kind, bool Closes, int Length, float Size, Color32 Color);
}
