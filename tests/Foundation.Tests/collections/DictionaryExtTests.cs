public class DictionaryExtTests
{
    [Fact]
    public void CountsStartAtZero()
    {
        var counts = new Dictionary<string, int>();
        counts.GetAndIncrement("up").ShouldBe(0);
        counts.Increment("up", 4).ShouldBe(5);
        counts.Decrement("down").ShouldBe(-1);
        counts.RemoveIfEqual("up", 4).ShouldBeFalse();
        counts.RemoveAll((name, count) => count < 0);
        counts.ShouldBe([new("up", 5)]);
    }
}
