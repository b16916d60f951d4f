public class InputUtilTests
{
    [Theory]
    [InlineData(96, 10)]
    [InlineData(220, 13)]
    [InlineData(480, 30)]
    public void TheDragThresholdGrowsWithTheScreensDensityAndNeverCompounds(float dotsPerInch, float threshold)
    {
        using var page = new Page();
        page.World.Get<Screen>().DotsPerInch = dotsPerInch;

        InputUtil.FixInput();
        InputUtil.FixInput();

        page.World.Get<Pointers>().DragThreshold.ShouldBe(threshold);
    }
}
