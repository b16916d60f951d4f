using Tarvel.Infrastructure;

public static class DeckAnalytics
{
    /// <summary>Adds "deckId" to an analytics event, and "deckCode" too for a deck that a player built.</summary>
    public static void AddDeck(this BIMessage message, IDeck? deck)
    {
        message.Add("deckId", deck?.Id);
        if (deck is UserDeck userDeck)
            message.Add("deckCode", userDeck.DeckContentsToBase64());
    }
}
