/// <summary>The deck that an AI of an order plays.</summary>
public sealed record AIOpponentDeck(Order Order, DeckAsset Deck);

/// <summary>The AI's own decks, for beginners and for private matches: those of the card set whose names begin with AI_.</summary>
public sealed class AIOpponentDecks : MonoSingleton<AIOpponentDecks>
{
    private const string Prefix = "AI_";

    /// <summary>If two decks have the same order, the later one is used.</summary>
    private readonly Dictionary<Order, AIOpponentDeck> byOrder = [];

    public AIOpponentDeck[] aiOpponentDecks
    {
        get =>
            field ??= [
                .. CardsAsset
                    .Instance.Where(static deck => deck.Id.StartsWith(Prefix, StringComparison.Ordinal))
                    .Select(static deck => new AIOpponentDeck(deck.Hero.order1, deck)),
            ];
        init;
    }

    public AIOpponentDeck GetRandomDeck() => aiOpponentDecks[World.Random.Next(aiOpponentDecks.Length)];

    public AIOpponentDeck? TryGetDeck(Order order) => byOrder.GetValueOrDefault(order);

    protected override void OnCreated()
    {
        foreach (var deck in aiOpponentDecks)
            byOrder[deck.Order] = deck;
    }
}
