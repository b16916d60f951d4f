public class AISeatTests
{
    [Fact]
    public void TrialMovesLeaveTheMatchUnchanged()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var complaints = new List<string>();
        world.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log)
                complaints.Add(text);
        };
        var cards = CardsAsset.Instance;
        for (var seed = 0; seed < 40; seed++)
        {
            var board = new Board { Random = new RandomEntry(seed) };
            board.Controllers.AddRange([new Watched(cards[seed % cards.Count]), new Watched(cards[(seed + 5) % cards.Count])]);
            board.PlayToEnd();
            board.IsAITestingCards.ShouldBeFalse();
        }
        complaints.ShouldBeEmpty();
    }

    /// <summary>Randomly generated cards ask questions that the shipped cards never do.</summary>
    [Fact]
    public void AnAIHasAnAnswerForAnyCard()
    {
        string[] expected = ["answers an endless chain", "Null target in DoRestrictHero()"];
        for (var set = 0; set < 8; set++)
        {
            using var world = new World(randomSeed: 1);
            using var current = world.Enter();
            var cards = new RandomCards(new RandomEntry(set)).Write(300);
            CardsAsset.Use(world, cards);
            var complaints = new List<string>();
            world.Log.Written += (type, text, _) =>
            {
                if (type != LogType.Log && !expected.Any(text.Contains))
                    complaints.Add(text);
            };

            // Like a real match, on a thread of the world: its stack must hold the longest chain of effects.
            var thread = world.StartThread("Matches", () => PlayMatches(cards));
            world.Step(1);
            thread.HasEnded.ShouldBeTrue();
            complaints.ShouldBeEmpty($"cards {set}");
        }

        static void PlayMatches(CardsAsset cards)
        {
            for (var match = 0; match < 5; match++)
            {
                var random = new RandomEntry(match);
                var board = new Board { Random = random };
                board.Controllers.AddRange([
                    new TurnLimitedSeat(RandomMatch.FindDeck(cards, random)),
                    new TurnLimitedSeat(RandomMatch.FindDeck(cards, random)),
                ]);
                board.PlayToEnd();
            }
        }
    }

    /// <summary>
    /// The AI draws when no move gains anything. So it runs out of cards if both decks heal and reduce damage too well.
    /// </summary>
    [Fact]
    public void ThePracticeAIBeatsARandomBotWithEveryDeck()
    {
        using var world = new World();
        using var current = world.Enter();
        var cards = CardsAsset.Instance;
        var practice = AIProfiles.Instance.GetPracticeProfile();
        foreach (var deck in cards.Where(static deck => !deck.Id.StartsWith("Tutorial", StringComparison.Ordinal)))
            Opponents.WinRate(cards, [deck], practice, null, matches: 100).ShouldBeGreaterThan(50, deck.Id);
    }

    /// <summary>Gives up a match that would go on for ever.</summary>
    private sealed class TurnLimitedSeat(IDeck deck) : AISeat(deck)
    {
        public override bool Forfeited => State?.TurnsPlayed > 60;
    }

    private sealed class Watched(IDeck deck) : AISeat(deck)
    {
        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            if (player.state.TurnsPlayed % 3 != 2)
                return base.Act(player);
            var before = BackupTests.Dump(player.board);
            var events = player.board.EventLog.HasEvents;
            var action = base.Act(player);
            BackupTests.Dump(player.board).ShouldBe(before);
            player.board.EventLog.HasEvents.ShouldBe(events);
            return action;
        }
    }
}
