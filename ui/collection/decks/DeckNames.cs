using System.Globalization;

public static class DeckNames
{
    /// <summary>Appends the first number that gives a name which is not taken, and cuts the base to make room for it.</summary>
    public static string GenerateDuplicatedDeckFileName(string baseDeckName, IReadOnlyCollection<string> takenNames)
    {
        for (var currentSuffix = 1; ; currentSuffix++)
        {
            var suffix = currentSuffix.ToString(CultureInfo.InvariantCulture);
            var length = Math.Min(baseDeckName.Length, UserDeck.MAX_DECK_NAME_LENGTH - suffix.Length);
            if (length > 0 && char.IsHighSurrogate(baseDeckName[length - 1]))
                length--;
            var name = baseDeckName[..length] + suffix;
            if (!takenNames.Contains(name))
                return name;
        }
    }
}
