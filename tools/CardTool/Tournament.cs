/// <summary>
/// AIs play decks against decks, each pair as often with one side first as with the other. The same seed gives the same
/// matches on any machine.
/// </summary>
public sealed class Tournament
{
    private readonly int rounds;
    private readonly int seed;

    private Tournament(IReadOnlyList<DeckAsset> decks, int rounds, int seed)
    {
        Decks = decks;
        this.rounds = rounds;
        this.seed = seed;
        Matches = new Match[decks.Count * decks.Count * rounds];
    }

    public IReadOnlyList<DeckAsset> Decks { get; }

    public Match[] Matches { get; }

    /// <param name="rounds">How often each pair meets with the same side first. A deck meets itself too.</param>
    public static Tournament Of(CardsAsset cards, IReadOnlyList<DeckAsset> decks, int rounds, int seed)
    {
        var tournament = new Tournament(decks, rounds, seed);
        ParallelMatches.Play(cards, tournament.Matches.Length, match => tournament.Matches[match] = tournament.Play(match));
        return tournament;
    }

    private Match Play(int number)
    {
        var first = Decks[number / rounds / Decks.Count];
        var second = Decks[number / rounds % Decks.Count];
        Watcher[] seats = [new(first), new(second)];
        var board = new Board
        {
            Random = new RandomEntry(unchecked(seed * 1_000_003 + number)),
            m_AIProfile = AIProfiles.Instance[AIProfiles.AIProfileIndex.LongQueue_Hard],
        };
        board.EventLog.KeepsEvents = false;
        board.Controllers.AddRange(seats);
        var winner = board.PlayToEnd().First().PlayerID;
        return new Match(
            first,
            second,
            winner == 0,
            board.players.Sum(static player => player.state.TurnsPlayed),
            seats[0].Drawn,
            seats[1].Drawn
        );
    }

    /// <summary>How a match went, with the cards that each side had in hand at some time.</summary>
    public sealed record Match(
        DeckAsset First,
        DeckAsset Second,
        bool FirstWins,
        int Turns,
        IReadOnlySet<CardAsset> FirstDrew,
        IReadOnlySet<CardAsset> SecondDrew
    )
    {
        /// <summary>The match as each of its sides saw it.</summary>
        public IEnumerable<Side> Sides => [new(First, Second, FirstWins, FirstDrew), new(Second, First, !FirstWins, SecondDrew)];
    }

    public readonly record struct Side(DeckAsset Deck, DeckAsset Opponent, bool Wins, IReadOnlySet<CardAsset> Drew);

    private sealed class Watcher(IDeck deck) : AISeat(deck)
    {
        public HashSet<CardAsset> Drawn { get; } = [];

        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            foreach (var card in player.state.m_Hand)
                Drawn.Add(card.Asset);
            return base.Act(player);
        }
    }
}
