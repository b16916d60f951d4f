public class MatchTests
{
    [Fact]
    public void MatchesAmongScriptsEnd()
    {
        using var world = new World();
        using var current = world.Enter();
        var cards = CardsAsset.Instance;
        for (var seed = 0; seed < 50; seed++)
        {
            var dice = new RandomEntry(seed);
            var board = new Board { Dice = dice };
            board.Controllers.AddRange([new RandomSeat(cards[seed % cards.Count], dice), new RandomSeat(cards[(seed + 7) % cards.Count], dice)]);
            board.PlayToEnd().First().VictoryPoints.ShouldBe(2);
        }
    }
}
