public class InputUtilTests
{
    [Theory]
    [InlineData(96, 25)]
    [InlineData(72, 25)]
    [InlineData(192, 50)]
    public void TheDragThresholdGrowsWithTheScreensDensityAndNeverCompounds(float dotsPerInch, float threshold)
    {
        using var page = new Page();
        page.World.Get<Screen>().DotsPerInch = dotsPerInch;

        InputUtil.FixInput();
        InputUtil.FixInput();

        page.World.Get<Pointers>().DragThreshold.ShouldBe(threshold);
    }
}
