using System.Diagnostics.CodeAnalysis;

/// <summary>The cards that a player owns, on the server or on their client.</summary>
public interface CardLibrary
{
    bool TryGetCard(int cardId, [NotNullWhen(true)] out CardLibraryArcheType? card);

    bool OwnsCard(int cardId);

    /// <summary>Digital and printed copies together.</summary>
    uint GetNumCopies(int cardId);
}
