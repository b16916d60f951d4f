using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>Reads maps from a language code to a text.</summary>
internal static class LocalisedText
{
    public const string FallbackLanguage = "en";

    /// <summary>The text in the language, else in English, else null.</summary>
    public static string? InOrNull(this Dictionary<string, string> texts, string language) =>
        texts.GetValueOrDefault(language) ?? texts.GetValueOrDefault(FallbackLanguage);

    /// <exception cref="KeyNotFoundException">There is no text in the language, and none in English.</exception>
    public static string In(this Dictionary<string, string> texts, string language) =>
        texts.InOrNull(language) ?? throw new KeyNotFoundException($"There is no text in '{language}' or '{FallbackLanguage}'");

    /// <summary>Finds the sub-name in the language in which the name is shown, so that the two lines never mix languages.</summary>
    public static bool TryGetSubName(
        Dictionary<string, string>? names,
        Dictionary<string, string>? subNames,
        string language,
        [NotNullWhen(true)] out string? subName
    )
    {
        subName = subNames?.GetValueOrDefault(language);
        var nameFallsBack = names is not null && !names.ContainsKey(language) && names.ContainsKey(FallbackLanguage);
        if (subName is null && nameFallsBack)
            subName = subNames?.GetValueOrDefault(FallbackLanguage);
        return subName is not null;
    }
}
