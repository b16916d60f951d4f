using Tarvel.Infrastructure;

/// <summary>A deck that a player has played, for an AI to play once.</summary>
public sealed class RecentlyUsedDeck(ProfileId owner, UserDeck deck)
{
    public ProfileId Owner { get; set; } = owner;

    public UserDeck Deck { get; set; } = deck;
}

/// <summary>Finds decks for AI opponents in casual matches: one that a player has just used, a generated one, or a built-in one.</summary>
public sealed partial class AIDeckCreator : MonoSingleton<AIDeckCreator>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AIDeckCreator), LogType.Log, LogType.Error);

    private readonly List<RecentlyUsedDeck> recentlyUsedDecks = [];
    private bool canGenerateDecks;

    /// <summary>The tables that decks are generated from. Defaults to those in the content folder.</summary>
    public AIDeckTables Tables
    {
        get => field ??= World.Resources.Get<AIDeckTables>() ?? new AIDeckTables();
        init;
    }

    private RandomSource Chance => World.Random;

    /// <param name="filter">Selects the players' decks that may be used.</param>
    public IDeck GetRandomDeck(Predicate<RecentlyUsedDeck> filter)
    {
        var total = Tables.starterDeckWeight + Tables.recentlyPlayedDeckWeight + Tables.newDeckWeight;
        var recent = Tables.recentlyPlayedDeckWeight / total;
        var made = Tables.newDeckWeight / total;
        var roll = Chance.Between(0, 1);
        if (roll <= recent && TryTakeRandomRecentlyUsedPlayerDeck(filter, out var played))
            return played!;
        if (roll - recent <= made && canGenerateDecks && TryGenerateAIDeck(out var generated))
            return generated!;
        return GetRandomStarterDeck();
    }

    public DeckAsset GetRandomStarterDeck() => Tables.starterDecks[Chance.Next(Tables.starterDecks.Length)];

    /// <summary>Removes a random deck from the list, so that no two AIs play it.</summary>
    public bool TryTakeRandomRecentlyUsedPlayerDeck(Predicate<RecentlyUsedDeck> filter, out UserDeck? deck)
    {
        var fitting = recentlyUsedDecks.FindAll(filter);
        deck = null;
        if (fitting.Count == 0)
            return false;
        var taken = fitting[Chance.Next(fitting.Count)];
        recentlyUsedDecks.Remove(taken);
        deck = taken.Deck;
        logger.Log($"Selected AI deck {deck.DeckContentsToBase64()} from recently used list (owner {taken.Owner})");
        return true;
    }

    public bool TryAddRecentlyUsedDeck(ProfileId owner, UserDeck deck)
    {
        if (deck.Deck.Any(Tables.bannedAICards.Contains))
        {
            logger.Log($"Not adding deck {deck.DeckContentsToBase64()} to AI list as it contains AI-banned cards");
            return false;
        }
        if (Tables.maxRecentlyUsedDecks > 0 && recentlyUsedDecks.Count >= Tables.maxRecentlyUsedDecks)
            recentlyUsedDecks.RemoveAt(0);
        logger.Log($"Added deck {deck.DeckContentsToBase64()} to AI list");
        // Store a copy, because the player may keep editing the deck.
        recentlyUsedDecks.Add(new RecentlyUsedDeck(owner, UserDeck.FromDeck(deck)));
        return true;
    }

    protected override void OnCreated() => canGenerateDecks = ValidateAndGenerateNewDeckLookupTables(forceGeneration: false);
}
