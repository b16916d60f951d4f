using System.Buffers;
using System.Text;

namespace Tarvel.Infrastructure;

/// <summary>Makes log messages safe to print. They can quote what a stranger has sent.</summary>
public static class ConsoleText
{
    /// <summary>Longer messages are cut.</summary>
    public const int MaxLength = 8000;

    private const string NextLine = "\n    ";

    private static readonly SearchValues<char> controlCharacters = SearchValues.Create([
        .. Enumerable.Range(0, 256).Select(static code => (char)code).Where(char.IsControl),
    ]);

    /// <summary>
    /// Replaces control characters, which a terminal would obey, and indents all lines but the first, so that none of them can pass
    /// for a message of its own.
    /// </summary>
    public static string Clean(string message)
    {
        if (message.Length <= MaxLength && !message.AsSpan().ContainsAny(controlCharacters))
            return message;

        var clean = new StringBuilder();
        foreach (var character in message.AsSpan(0, Math.Min(message.Length, MaxLength)))
        {
            if (character == '\n')
                clean.Append(NextLine);
            else if (character != '\r')
                clean.Append(char.IsControl(character) && character != '\t' ? '?' : character);
        }
        if (message.Length > MaxLength)
            clean.Append($"… ({message.Length} characters)");
        return clean.ToString();
    }
}
