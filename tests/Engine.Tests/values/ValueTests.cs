using System.Numerics;

public class ValueTests
{
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(30, 40, 50)]
    [InlineData(300, 200, 100)]
    [InlineData(90, 70, 0)]
    [InlineData(270, 70, 0)]
    public void EulerAnglesRoundTrip(float x, float y, float z)
    {
        var angles = Quaternion.FromEuler(x, y, z).ToEuler();
        angles.X.ShouldBe(x, 0.05);
        angles.Y.ShouldBe(y, 0.05);
        angles.Z.ShouldBe(z, 0.05);
    }

    [Fact]
    public void EulerAnglesTurnByZThenXThenYAboutFixedAxes()
    {
        var step = Vector3.Transform(Vector3.UnitX, Quaternion.About(Vector3.UnitZ, 20));
        step = Vector3.Transform(step, Quaternion.About(Vector3.UnitX, 50));
        step = Vector3.Transform(step, Quaternion.About(Vector3.UnitY, 110));
        (Vector3.Transform(Vector3.UnitX, Quaternion.FromEuler(50, 110, 20)) - step).Length().ShouldBeLessThan(0.0001f);

        var forward = Vector3.Transform(Vector3.UnitZ, Quaternion.FromEuler(30, 0, 0));
        forward.Y.ShouldBe(-0.5f, 0.0001);
    }

    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(0, 1, 0)]
    [InlineData(0, 0, -1)]
    public void FacingTurnsForwardToTheDirection(float x, float y, float z)
    {
        var direction = new Vector3(x, y, z);
        (Vector3.Transform(Vector3.UnitZ, Quaternion.Facing(direction)) - direction.Normalised()).Length().ShouldBeLessThan(0.0001f);
    }

    [Fact]
    public void AZeroVectorNormalisesToZero()
    {
        new Vector3(0.00001f, 0, 0).Normalised().ShouldBe(Vector3.Zero);
        new Vector2(0, 0.00002f).Normalised().ShouldBe(Vector2.UnitY);
    }

    [Fact]
    public void SettingAnEdgeResizesARectAndSettingThePositionMovesIt()
    {
        var rect = new Rect(1, 2, 10, 20);
        (rect with { XMin = 5 }).ShouldBe(new Rect(5, 2, 6, 20));
        (rect with { YMax = 5 }).ShouldBe(new Rect(1, 2, 10, 3));
        (rect with { X = 5 }).ShouldBe(new Rect(5, 2, 10, 20));
        (rect with { Center = Vector2.Zero }).ShouldBe(new Rect(-5, -10, 10, 20));
    }

    [Theory]
    [InlineData(-1, 2)]
    [InlineData(0, 2)]
    [InlineData(0.5, 3)]
    [InlineData(0.25, 2.3125)]
    [InlineData(1, 4)]
    [InlineData(1.9, 4)]
    [InlineData(2, 0)]
    [InlineData(9, 0)]
    [InlineData(float.NaN, 2)]
    public void ACurvePassesThroughItsKeysAndIsClampedOutside(float time, float value)
    {
        var curve = new Curve(new CurveKey(1, 4, 0, float.PositiveInfinity), new CurveKey(0, 2), new CurveKey(2, 0));
        curve.At(time).ShouldBe(value, 0.0001);
    }

    [Fact]
    public void AGradientBlendsColourAndAlphaSeparately()
    {
        var gradient = new Gradient([new(0, Color.Red), new(0.5f, Color.Blue)], [new(0, 0), new(1, 1)]);
        gradient.At(0.25f).ShouldBe(new Color(0.5f, 0, 0.5f, 0.25f));
        gradient.At(2).ShouldBe(Color.Blue);
        Gradient.Between(Color.Clear, Color.White).At(0.5f).A.ShouldBe(0.5f);
    }

    [Fact]
    public void ColoursRoundTripThroughFloatsAndText()
    {
        for (var i = 0; i < 256; i++)
        {
            var color = new Color32((byte)i, (byte)(255 - i), 7, (byte)i);
            ((Color32)(Color)color).ShouldBe(color);
            Color32.Parse(color.ToString()).ShouldBe(color);
        }
        ((Color32)new Color(float.NaN, -1, 2)).ShouldBe(new Color32(0, 0, 255));
        Color32.TryParse("#12", out _).ShouldBeFalse();

        var green = Color.FromHsv(hue: 5 / 18f, saturation: 0.75f, value: 0.4f);
        green.R.ShouldBe(0.2f, 0.0001);
        green.G.ShouldBe(0.4f, 0.0001);
        green.B.ShouldBe(0.1f, 0.0001);
    }

    [Fact]
    public void ARayHitsOnlyPlanesAhead()
    {
        var ground = new Plane(Vector3.UnitY, 0);
        new Ray(new Vector3(0, 4, 0), new Vector3(0, -9, 0)).Intersects(ground, out var distance).ShouldBeTrue();
        distance.ShouldBe(4);
        new Ray(new Vector3(0, 4, 0), Vector3.UnitY).Intersects(ground, out _).ShouldBeFalse();
        new Ray(new Vector3(0, 4, 0), Vector3.UnitX).Intersects(ground, out _).ShouldBeFalse();
    }
}
