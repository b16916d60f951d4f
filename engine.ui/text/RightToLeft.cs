using System.Text;

namespace Engine.UI;

/// <summary>
/// Joins and orders the letters of Arabic, Hebrew and related scripts. They stay in the order in which they are read; only their
/// places change. The text around them runs from left to right.
/// </summary>
internal static class RightToLeft
{
    /// <summary>Gives the letters of each word their joined forms. Returns false if there are none in these scripts.</summary>
    public static bool Join(Span<TextLayout.Letter> letters)
    {
        var found = false;
        for (var i = 0; i < letters.Length; i++)
        {
            if (!IsStrong(letters[i]) || letters[i].Face is not { } face)
                continue;
            var start = i;
            while (i + 1 < letters.Length && IsStrong(letters[i + 1]) && ReferenceEquals(letters[i + 1].Face, face))
                i++;
            face.Join(letters[start..(i + 1)]);
            found = true;
        }
        return found;
    }

    /// <summary>Sets <see cref="TextLayout.Letter.Shift"/> so that each part of a line in these scripts is read from the right.</summary>
    public static void Arrange(Span<TextLayout.Letter> line)
    {
        for (var i = 0; i < line.Length; i++)
        {
            line[i].Shift = 0;
            line[i].IsReversed = false;
        }
        for (var start = 0; start < line.Length; start++)
        {
            if (!IsStrong(line[start]))
                continue;
            var part = line[start..FindEnd(line, start)];
            Reverse(part);
            start += part.Length - 1;
        }
    }

    /// <summary>Returns the end of the part that begins at <paramref name="start"/>: after its last letter or number.</summary>
    private static int FindEnd(ReadOnlySpan<TextLayout.Letter> line, int start)
    {
        var end = start + 1;
        for (var i = end; i < line.Length; i++)
        {
            if (IsStrong(line[i]) || IsDigit(line[i]) || (i == end && line[i].Character == TextLayout.Ellipsis))
                end = i + 1;
            else if (IsBoundary(line[i].Character))
                break;
        }
        return end;
    }

    private static void Reverse(Span<TextLayout.Letter> part)
    {
        var left = 0f;
        var right = WidthOf(part);
        for (var i = 0; i < part.Length; )
        {
            // Numbers are read from the left in these scripts, too.
            var end = i + 1;
            while (IsDigit(part[i]) && end < part.Length && IsDigit(part[end]))
                end++;
            var group = part[i..end];
            var width = WidthOf(group);
            right -= width;
            foreach (ref var letter in group)
            {
                letter.Shift = right - left;
                letter.IsReversed = !IsDigit(letter);
            }
            left += width;
            i = end;
        }
    }

    private static float WidthOf(ReadOnlySpan<TextLayout.Letter> letters)
    {
        var width = 0f;
        foreach (ref readonly var letter in letters)
            width += letter.Advance;
        return width;
    }

    /// <summary>Returns true for other letters, and for brackets, which would have to be mirrored.</summary>
    private static bool IsBoundary(int character) =>
        character > 0 && (Rune.IsLetter(new Rune(character)) || character is '(' or ')' or '[' or ']' or '{' or '}' or '<' or '>');

    private static bool IsDigit(in TextLayout.Letter letter) =>
        letter.Character is (>= '0' and <= '9') or (>= 0x660 and <= 0x669) or (>= 0x6F0 and <= 0x6F9);

    private static bool IsStrong(in TextLayout.Letter letter) =>
        letter.Character is (>= 0x590 and < 0x900) or (>= 0xFB1D and < 0xFE00) or (>= 0xFE70 and < 0xFEFF) && !IsDigit(letter);
}
