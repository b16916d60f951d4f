namespace Tarvel.Infrastructure;

/// <summary>Cleans and formats PUIDs: the public ids of eight letters that players read out to find each other.</summary>
public static class PuidUtils
{
    public const string PUID_CHARACTERS = "BDFGHJKLMPRSTVXZ";
    public const int PUID_CHARACTER_COUNT = 8;

    private const int GroupLength = 3;
    private const int FormattedLength = PUID_CHARACTER_COUNT + 2;

    /// <summary>Reduces typed text to upper-case letters of the PUID alphabet: "# bdf-ghj-kl" gives "BDFGHJKL".</summary>
    [return: System.Diagnostics.CodeAnalysis.NotNullIfNotNull(nameof(formattedPuid))]
    public static string? NormalisePuid(string? formattedPuid) =>
        formattedPuid is null ? null : string.Concat(formattedPuid.ToUpperInvariant().Where(PUID_CHARACTERS.Contains));

    /// <summary>The form that players see, also of an incomplete PUID: "# BDF-GHJ-KL", "# BDF-".</summary>
    [return: System.Diagnostics.CodeAnalysis.NotNullIfNotNull(nameof(puid))]
    public static string? FormatPuid(string? puid)
    {
        if (NormalisePuid(puid) is not { } text)
            return null;
        foreach (var dashPosition in (int[])[GroupLength, 2 * GroupLength + 1])
        {
            if (text.Length >= dashPosition)
                text = text.Insert(dashPosition, "-");
        }
        return "# " + text[..Math.Min(text.Length, FormattedLength)];
    }

    /// <summary>Formats the text of an input field after an edit. Deleting a dash also deletes the letter before it.</summary>
    public static string? FormatPuidInteractive(string? puid, string? oldPuid)
    {
        if (puid is { Length: > 0 } && oldPuid is [.., '-'] && oldPuid.Length == puid.Length + 1)
            puid = puid[..^1];
        return FormatPuid(puid);
    }

    /// <summary>Derives a PUID from the first eight characters of a seed. Different seeds can give the same PUID.</summary>
    public static string MakePuid(string? input)
    {
        if (string.IsNullOrEmpty(input))
            throw new ArgumentException("Invalid PUID seed");
        const int lettersUsed = 8;
        var seed = input.ToUpperInvariant();
        var offsets = Enumerable.Range(0, PUID_CHARACTER_COUNT).Select(i => seed[i % seed.Length] - 'A');
        return string.Concat(offsets.Select(offset => PUID_CHARACTERS[(offset % lettersUsed + lettersUsed) % lettersUsed]));
    }
}
