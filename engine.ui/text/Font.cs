using System.Collections.Concurrent;
using SkiaSharp;

namespace Engine.UI;

/// <summary>A font family: a regular face, a bold face, and fallback faces for missing characters.</summary>
public sealed class Font(FontFace regular, FontFace? bold = null)
{
    private static readonly SystemFonts Installed = new();

    private readonly ConcurrentDictionary<int, FontFace?> found = new();

    public FontFace Regular => regular;

    public FontFace Bold => bold ?? regular;

    /// <summary>The faces that are searched, in order, for a character that the family lacks. System fonts come after them.</summary>
    public IReadOnlyList<FontFace> Fallbacks { get; init; } = [];

    internal FontFace FaceFor(int character, bool isBold)
    {
        var face = isBold ? Bold : regular;
        return face.Has(character) ? face : found.GetOrAdd(character, FindElsewhere) ?? face;
    }

    private FontFace? FindElsewhere(int character)
    {
        foreach (var face in Fallbacks)
            if (face.Has(character))
                return face;
        return Installed.Find(character);
    }
}

/// <summary>The fonts of a world.</summary>
public sealed class Fonts
{
    private static readonly Lazy<Font> BuiltIn = new(() =>
        new Font(Embedded("FiraSansCondensed-Medium"), Embedded("FiraSansCondensed-Bold")) { Fallbacks = [Embedded("NotoSansSymbols")] }
    );

    /// <summary>The font of labels that do not set their own.</summary>
    public Font Default
    {
        get => field ?? BuiltIn.Value;
        set;
    }

    private static FontFace Embedded(string name) =>
        new(name, SKTypeface.FromStream(typeof(Fonts).Assembly.GetManifestResourceStream(name + ".ttf")));
}
