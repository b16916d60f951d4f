using System.Text.RegularExpressions;

/// <summary>The keywords of rules texts, at most 32. They are detected in the text, so authors need not mark them.</summary>
public sealed partial class Keywords : ScriptableConfig<Keywords, Keyword>
{
    private Regex? pattern;

    /// <summary>
    /// Puts brackets round the first mention of each keyword, and returns the keywords found. A text with its own brackets keeps
    /// those.
    /// </summary>
    public (string Text, byte[] Found) Mark(string text)
    {
        var found = new List<byte>();
        if (text.Contains('['))
        {
            foreach (Match own in Brackets().Matches(text))
                if (Find(own.Groups[1].Value) is var number and >= 0)
                    found.Add((byte)number);
            return (text, [.. found]);
        }
        pattern ??= new Regex(
            string.Join('|', data.Select(static (keyword, number) => $@"\b(?<k{number}>{keyword.words})\w*")),
            RegexOptions.CultureInvariant
        );
        var marked = pattern.Replace(
            text,
            match =>
            {
                var number = (byte)Enumerable.Range(0, data.Length).First(number => match.Groups["k" + number].Success);
                if (found.Contains(number))
                    return match.Value;
                found.Add(number);
                return $"[{match.Value}]";
            }
        );
        return (marked, [.. found]);
    }

    private int Find(string word) =>
        Array.FindIndex(data, keyword => Regex.IsMatch(word, $@"^({keyword.words})\w*$", RegexOptions.IgnoreCase));

    [GeneratedRegex(@"\[([^\]]+)\]")]
    private static partial Regex Brackets();
}

/// <param name="name">The heading of its explanation.</param>
/// <param name="words">A pattern that matches it in a rules text only where it is a keyword.</param>
/// <param name="meaning">One sentence that explains it.</param>
public sealed record Keyword(string name, string words, string meaning);
