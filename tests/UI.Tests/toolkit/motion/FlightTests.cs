using System.Numerics;

public sealed class FlightTests : IDisposable
{
    private readonly RootPage root = new();
    private readonly SceneObject coin;
    private readonly SceneObject target;

    public FlightTests()
    {
        coin = root.Add(new SceneObject("Coin") { Rect = Rects.Center(20, 20, x: 360) });
        target = root.Add(new SceneObject("Target") { Rect = Rects.Center(20, 20, x: -360) });
    }

    public void Dispose() => root.Dispose();

    [Fact]
    public void AFlightBendsUpwardsAndLandsOnAMovingTargetAtItsSpeed()
    {
        var routine = Start(
            new Flight
            {
                Speed = 10,
                Arc = 60,
                Ease = Ease.Linear,
            }
        );
        root.Wait(0.5);
        Vector2.Distance(coin.Rect.AnchoredPosition, new Vector2(0, 60)).ShouldBeLessThan(1);

        target.Rect.AnchoredPosition = new Vector2(-300, 100);
        root.Wait(0.52);
        routine.HasEnded.ShouldBeTrue();
        Vector3.Distance(coin.Rect.Center, target.Rect.Center).ShouldBeLessThan(0.001f);
    }

    [Theory]
    [InlineData("arrives")]
    [InlineData("is stopped")]
    [InlineData("loses its flyer")]
    [InlineData("loses its target")]
    public void NoParticlesAreLeftHoweverAFlightEnds(string ending)
    {
        var routine = Start(new Flight { Trail = Color.White, Burst = Color.White });
        root.Wait(0.2);
        root.Page.World.FindAll<Particles>().ShouldHaveSingleItem().Count.ShouldBeGreaterThan(0);

        if (ending == "is stopped")
            routine.Stop();
        if (ending.StartsWith("loses"))
            (ending == "loses its flyer" ? coin : target).Destroy();
        root.Wait(2);

        routine.HasEnded.ShouldBeTrue();
        root.Page.World.FindAll<Particles>().ShouldBeEmpty();
    }

    private Routine Start(Flight flight) => root.Canvas.Get<Canvas>()!.Run(flight.Fly(coin, target.Rect));
}
