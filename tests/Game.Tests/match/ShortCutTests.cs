using Events;

/// <summary>Skipping the effect passes that no card can answer must not change a match.</summary>
public class ShortCutTests
{
    [Theory]
    [InlineData("shipped", 150)]
    [InlineData("covering", 150)]
    [InlineData("random", 150)]
    public void ShortCutsDoNotChangeAMatch(string set, int matches)
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var cards = set switch
        {
            "shipped" => CardFiles.Load(CardFiles.Folder),
            "covering" => CardFiles.Load(Path.Combine(AppContext.BaseDirectory, "cards", "covering")),
            _ => new RandomCards(new RandomEntry(1)).Write(300),
        };
        CardsAsset.Use(world, cards);
        for (var number = 0; number < matches; number++)
        {
            var with = Play(cards, number, takesShortCuts: true);
            var without = Play(cards, number, takesShortCuts: false);
            var same = with.Zip(without).TakeWhile(static pair => pair.First == pair.Second).Count();
            with.Skip(same).Take(5).ShouldBe(without.Skip(same).Take(5), $"match {number}, event {same}");
        }
    }

    private static List<(EventType, int, int, int, int, int)> Play(CardsAsset cards, int number, bool takesShortCuts)
    {
        var board = RandomMatch.Create(cards, number, static (deck, random) => new Recorder(deck, random));
        board.SkipsIdlePasses = takesShortCuts;
        board.PlayToEnd();
        return ((Recorder)board.Controllers[0]).Events;
    }

    private sealed class Recorder(IDeck deck, RandomEntry random) : RandomSeat(deck, random)
    {
        /// <summary>Random cards can keep both heroes alive for ever.</summary>
        private const int MaxTurns = 40;

        public List<(EventType, int, int, int, int, int)> Events { get; } = [];

        public override bool Forfeited => State?.TurnsPlayed >= MaxTurns;

        public override object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
        {
            Events.AddRange(events.Select(static it => (it.Type, it.Player, it.CardID, it.AssetID, it.Value, (int)it.SmallValue)));
            return base.ProcessEvents(events, reply);
        }
    }
}
