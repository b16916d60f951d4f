using System.Numerics;
using static Engine.UI.Rects;

namespace Effects;

public class ParticlesTests
{
    [Fact]
    public void AnEffectEmitsFliesAndEnds()
    {
        var ended = 0;
        var sparks = new Particles
        {
            Duration = 0.5f,
            Rate = 100,
            Bursts = [new Burst(0, 7)],
            Lifetime = 0.3f,
            Speed = 50,
            Direction = 90,
            Size = (4, 8),
        };
        sparks.Stopped += () => ended++;
        using var page = new Page(new SceneObject("Sparks") { Rect = Center(0, 0), Components = [sparks] });
        for (var i = 0; i < 10; i++)
            page.Step();
        sparks.Count.ShouldBeInRange(26, 28);
        sparks.Living.ToArray().Max(it => it.Position.Y).ShouldBe(50 * 0.18f, 1.1f);
        page.Renderer.Quads().Count.ShouldBe(sparks.Count);
        for (var i = 0; i < 30; i++)
            page.Step();
        (sparks.IsPlaying, sparks.Count > 0).ShouldBe((false, false));
        ended.ShouldBe(1);

        sparks.StartColor = Color.Red;
        sparks.Emit(3, new Vector3(5, 6, 0));
        sparks.Living[0].Color.ShouldBe(Color.Red);
        sparks.Clear();
        sparks.IsAlive.ShouldBeFalse();
    }

    [Fact]
    public void ATrailStaysWhereItWasLeftAndInItsOwnOrder()
    {
        var trail = new Particles
        {
            IsInWorld = true,
            Loops = true,
            Rate = 200,
            Lifetime = 1,
            Size = 2,
            Order = -1,
        };
        SceneObject comet;
        using var page = new Page(
            new("Sky") { Rect = Fill(), Components = [new Image()] },
            comet = new("Comet") { Rect = At(0, 0, 0, 0), Components = [trail] }
        );
        page.Step();
        comet.Rect.AnchoredPosition = new Vector2(100, 0);
        page.Step();
        var places = trail.Living.ToArray().Select(it => it.Position.X).ToList();
        (places.Min(), places.Max()).ShouldSatisfyAllConditions(it => it.Item1.ShouldBe(0, 1), it => it.Item2.ShouldBeInRange(60, 100));
        page.Renderer.Quads()[^1].Width.ShouldBe(400); // the sky, over what lies below it
    }
}
