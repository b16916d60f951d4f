public class XPCurveTests
{
    private readonly XPCurve curve = new() { levelXP = [0, 100, 200, 300] };

    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(99, 1, 99)]
    [InlineData(100, 2, 0)]
    [InlineData(650, 4, 50)]
    [InlineData(900, 5, 0)]
    [InlineData(1250, 6, 50)]
    [InlineData(int.MaxValue, 7_158_280, 247)]
    public void ExperienceAndLevelConvertBothWays(int xp, int level, int overflow)
    {
        new XPContainer(xp).GetLevel(curve).ShouldBe(new XPLevel(level, overflow));
        curve.GetXPTotal(new XPLevel(level, overflow)).ShouldBe(xp);
    }

    [Fact]
    public void NegativeExperienceIsLevelZero() => new XPContainer(-1).GetLevel(curve).ShouldBe(new XPLevel(0, -1));
}
