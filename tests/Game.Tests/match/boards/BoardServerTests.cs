public class BoardServerTests
{
    [Theory]
    [InlineData(null, true)]
    [InlineData(1, false)]
    public void OnlyASeededWorldHasPredictableShuffles(int? seed, bool isSecure)
    {
        using var world = new World(randomSeed: seed);
        using var current = world.Enter();

        new BoardServer().Board.ShufflesSecurely.ShouldBe(isSecure);
    }
}
