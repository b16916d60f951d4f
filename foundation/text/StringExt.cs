using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public static class StringExt
{
    private const char LongStrokeOverlay = '\u0336';

    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? s) => string.IsNullOrEmpty(s);

    public static bool IsSetAndNonEmpty([NotNullWhen(true)] this string? s) => !string.IsNullOrEmpty(s);

    /// <summary>Returns the text before the first <paramref name="match"/>, or the whole text if there is none.</summary>
    public static string Substring(this string s, string match) =>
        s.IndexOf(match, StringComparison.Ordinal) is var end and >= 0 ? s[..end] : s;

    /// <summary>Takes out the first occurrence only.</summary>
    public static string Remove(this string s, string toRemove, StringComparison comparisonType) =>
        s.ReplaceFirst(toRemove, "", comparisonType);

    public static string ReplaceFirst(this string s, string search, string replace, StringComparison comparisonType) =>
        ReplaceAt(s, s.IndexOf(search, comparisonType), search.Length, replace);

    public static string ReplaceLast(this string s, string search, string replace, StringComparison comparisonType) =>
        ReplaceAt(s, s.LastIndexOf(search, comparisonType), search.Length, replace);

    public static string FirstCharacterToLower(this string s) =>
        s is [var first, .. var rest] && !char.IsLower(first) ? char.ToLowerInvariant(first) + rest : s;

    /// <summary>Digits of any script count.</summary>
    public static bool HasDigits(this string s) => s.Any(char.IsDigit);

    /// <summary>Adds a combining stroke to each character, which strikes text through without markup.</summary>
    public static string StrikeThrough(this string text) => string.Concat(text.Select(character => $"{character}{LongStrokeOverlay}"));

    private static string ReplaceAt(string s, int index, int length, string replace) =>
        index < 0 ? s : string.Concat(s.AsSpan(0, index), replace, s.AsSpan(index + length));
}
