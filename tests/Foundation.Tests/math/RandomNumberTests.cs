public class RandomNumberTests
{
    [Fact]
    public void TheSameStateGivesTheSameValues()
    {
        var random = new RandomEntry(1);
        int[] raw = [random.RandomValue(), random.RandomValue(), random.RandomValue(), random.RandomValue(), random.RandomValue()];
        raw.ShouldBe([476707713, 1186278907, 505671508, 2137716191, 936145377]);
        random.Seed.ShouldBe(2111915288);

        random.Setseed(1);
        float[] reals = [random.FloatValue(), random.FloatValue(), random.FloatValue()];
        reals.ShouldBe([0.22198433f, 0.55240417f, 0.23547165f]);
    }

    [Theory]
    [InlineData(1, new[] { 2, 5, 2, 9, 4, 5, 2, 4, 5, 4 })]
    [InlineData(0, new[] { 0, 7, 8, 1, 7, 6, 4, 9, 6, 3 })]
    public void RangesIncludeBothEnds(int state, int[] expected)
    {
        var random = new RandomEntry(state);
        expected.Select(_ => random.Range(0, 9)).ToArray().ShouldBe(expected);
    }

    [Fact]
    public void TheHighestDrawStaysInTheRange()
    {
        const int beforeTheHighest = 30835466;
        var random = new RandomEntry(beforeTheHighest);
        random.FloatValue().ShouldBe(1);
        random.Setseed(beforeTheHighest);
        random.Range(0, 9).ShouldBe(9);
        random.Setseed(beforeTheHighest);
        random.Range(0f, 0.3f).ShouldBe(0.3f);
        random.Range(0, -1).ShouldBe(0); // an empty range
    }

    [Fact]
    public void StreamsAndWorldsAreIndependent()
    {
        using var first = new World();
        using var second = new World();
        using (first.Enter())
            RandomNumber.SetSeed(1);
        using (second.Enter())
            RandomNumber.SetSeed(0);
        using (first.Enter())
        {
            RandomNumber.IntValue(RandomNumber.Section.ItemPassive);
            RandomNumber.IntValue().ShouldBe(476707713);
        }
    }
}
