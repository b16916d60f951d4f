public class AISeatTests
{
    [Fact]
    public void AnAILeavesNoTraceOfWhatItTried()
    {
        using var world = new World();
        using var current = world.Enter();
        var complaints = new List<string>();
        world.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log) complaints.Add(text);
        };
        var cards = CardsAsset.Instance;
        for (var seed = 0; seed < 40; seed++)
        {
            var board = new Board { Dice = new RandomEntry(seed) };
            board.Controllers.AddRange([new Watched(cards[seed % cards.Count]), new Watched(cards[(seed + 5) % cards.Count])]);
            board.PlayToEnd();
            board.IsAITestingCards.ShouldBeFalse();
        }
        complaints.ShouldBeEmpty();
    }

    private sealed class Watched(IDeck deck) : AISeat(deck)
    {
        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            if (player.state.TurnsPlayed % 3 != 2) return base.Act(player);
            var (before, events) = (BackupTests.Dump(player.board), player.board.EventLog.HasEvents);
            var action = base.Act(player);
            BackupTests.Dump(player.board).ShouldBe(before);
            player.board.EventLog.HasEvents.ShouldBe(events);
            return action;
        }
    }
}
