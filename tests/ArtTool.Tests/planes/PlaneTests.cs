using Art;

public class PlaneTests
{
    private static Plane Covered(int width, int height, Func<int, int, bool> covers)
    {
        var plane = new Plane(width, height, 1);
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            plane[x, y] = covers(x, y) ? 1 : 0;
        return plane;
    }

    [Fact]
    public void ADiscInflatesToAHemisphere()
    {
        var height = Covered(120, 120, (x, y) => (x - 60) * (x - 60) + (y - 60) * (y - 60) < 40 * 40).Inflated();

        height[60, 60].ShouldBe(40, tolerance: 1.5);
        height[84, 60].ShouldBe(32, tolerance: 2); // 24 aside: the ball is √(40² - 24²) high
        height[110, 60].ShouldBe(0);
    }

    [Fact]
    public void ABodyClosesItsGapsButNotItsMouth()
    {
        // Three posts: 6 pixels between the first two, 20 before the third.
        var hull = Covered(100, 60, (x, y) => y is > 10 and < 50 && x is (> 20 and < 30) or (> 35 and < 45) or (> 64 and < 74))
            .Hull(close: 4, holes: 0);

        hull[32, 30].ShouldBe(1, tolerance: 0.01);
        hull[55, 30].ShouldBe(0, tolerance: 0.01);
    }

    [Fact]
    public void OnlySmallHolesAreFilled()
    {
        var hull = Covered(
                80,
                40,
                (x, y) =>
                    x is > 4 and < 76
                    && y is > 4 and < 36
                    && !(x is > 10 and < 14 && y is > 10 and < 14)
                    && !(x is > 40 and < 60 && y is > 10 and < 30)
            )
            .Hull(close: 0, holes: 50);

        hull[12, 12].ShouldBe(1, tolerance: 0.01);
        hull[50, 20].ShouldBe(0, tolerance: 0.01);
    }

    [Fact]
    public void DistancesAreExactAsFarAsTheyReach()
    {
        (int X, int Y)[] points = [(3, 4), (40, 22), (41, 3), (70, 30)];
        var distance = Covered(77, 33, (x, y) => points.Contains((x, y))).DistanceTo(12);
        for (var y = 0; y < 33; y++)
        for (var x = 0; x < 77; x++)
            if (points.Min(point => Math.Sqrt((point.X - x) * (point.X - x) + (point.Y - y) * (point.Y - y))) is var nearest and <= 12)
                distance[x, y].ShouldBe((float)nearest, tolerance: 0.001, $"at {x}, {y}");
    }
}
