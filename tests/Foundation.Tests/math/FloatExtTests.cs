public class FloatExtTests
{
    [Theory]
    [InlineData(2.5f, 3)]
    [InlineData(-2.5f, -3)]
    [InlineData(-2.4f, -2)]
    public void HalvesAreRoundedAwayFromZero(float value, int expected) => value.RoundProperlyToInt().ShouldBe(expected);

    [Theory]
    [InlineData(360, 360, 0)]
    [InlineData(720, 0, 0)]
    [InlineData(-90, 270, -90)]
    [InlineData(190, 190, -170)]
    [InlineData(-180, 180, -180)]
    [InlineData(-550, 170, 170)]
    public void AnglesAreConstrained(float angle, float positive, float signed) =>
        (angle.ConstrainAngle(), angle.ConstrainSignedAngle()).ShouldBe((positive, signed));

    [Theory]
    [InlineData(20, 10, 30, 5, 0, 2.5f)]
    [InlineData(99, 10, 30, 5, 0, 0)]
    [InlineData(5, 2, 2, 0, 1, 1)]
    public void AValueIsRemappedBetweenRanges(float value, float min, float max, float newMin, float newMax, float expected) =>
        value.RemapValueInRange(min, max, newMin, newMax).ShouldBe(expected);
}
