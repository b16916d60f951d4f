using System.Collections.Concurrent;
using SkiaSharp;

namespace Engine.UI;

/// <summary>Finds installed fonts for characters that the game's own fonts lack. Thread-safe.</summary>
internal sealed class SystemFonts
{
    private readonly ConcurrentDictionary<string, FontFace> faces = new();
    private readonly Lazy<SKTypeface[]> installed = new(ListInstalled);

    /// <summary>Returns null if no installed font has the character.</summary>
    public FontFace? Find(int character)
    {
        // On Linux, Skia is built without fontconfig and knows no installed fonts, so their folders are searched.
        var typeface = SKFontManager.Default.MatchCharacter(character);
        if (typeface is null || !Has(typeface, character))
            typeface = Array.Find(installed.Value, candidate => Has(candidate, character));
        return typeface is null ? null : faces.GetOrAdd(typeface.FamilyName, name => new FontFace(name, typeface));
    }

    private static bool Has(SKTypeface typeface, int character)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(character);
    }

    /// <summary>Upright sans-serif fonts of normal weight and width come first, as they suit the game's text best.</summary>
    private static SKTypeface[] ListInstalled()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders = ["/usr/share/fonts", "/usr/local/share/fonts", $"{home}/.local/share/fonts", $"{home}/.fonts"];
        var options = new EnumerationOptions { RecurseSubdirectories = true };
        return
        [
            .. folders
                .Where(Directory.Exists)
                .SelectMany(folder => Directory.EnumerateFiles(folder, "*", options))
                .Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
                .Select(static file => SKTypeface.FromFile(file))
                .OfType<SKTypeface>()
                .OrderBy(static typeface => typeface.IsItalic)
                .ThenBy(static typeface => Math.Abs(typeface.FontWeight - (int)SKFontStyleWeight.Normal))
                .ThenBy(static typeface => Math.Abs(typeface.FontWidth - (int)SKFontStyleWidth.Normal))
                .ThenByDescending(static typeface => typeface.FamilyName.Contains("Sans", StringComparison.Ordinal))
                .ThenBy(static typeface => typeface.FamilyName, StringComparer.Ordinal),
        ];
    }
}
