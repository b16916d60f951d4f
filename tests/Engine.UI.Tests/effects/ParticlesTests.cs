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

    [Fact]
    public void ASystemPlaysAndStopsWithItsChildren()
    {
        var flame = new Particles
        {
            PlaysWhenEnabled = false,
            Loops = true,
            Rate = 100,
        };
        var smoke = new Particles
        {
            PlaysWhenEnabled = false,
            Loops = true,
            Rate = 100,
        };
        using var page = new Page(new SceneObject("Flame") { Components = [flame], Children = [new("Smoke") { Components = [smoke] }] });

        flame.Play();
        page.Step();
        smoke.Count.ShouldBeGreaterThan(0);

        flame.StopEmitting();
        flame.Clear();
        smoke.IsAlive.ShouldBeFalse();
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0.1f)]
    public void GravityIsScaledLikeEverythingElse(bool isInWorld, float expectedScale)
    {
        var sparks = new Particles { IsInWorld = isInWorld, Gravity = new Vector3(0, -100, 0) };
        using var page = new Page(new SceneObject("Sparks") { Components = [sparks], Placement = { LocalScale = new Vector3(0.1f) } });
        sparks.Emit(1);
        page.Step(0.1);
        sparks.Living[0].Velocity.Y.ShouldBe(-10 * expectedScale, 0.001f);
    }

    [Fact]
    public void AStretchedParticleLiesAlongItsVelocity()
    {
        var streaks = new Particles
        {
            Bursts = [new Burst(0, 1)],
            Size = 4,
            Speed = 200,
            Direction = 90,
            StretchSeconds = 0.1f,
        };
        using var page = new Page(new SceneObject("Streaks") { Rect = Center(0, 0), Components = [streaks] });
        page.Step();
        var positions = Stage.Of(page.World).DrawList.Vertices.ToArray().Select(static vertex => vertex.Position).ToList();
        (positions.Max(static it => it.X) - positions.Min(static it => it.X)).ShouldBe(4, 0.01f);
        (positions.Max(static it => it.Y) - positions.Min(static it => it.Y)).ShouldBe(24, 0.01f);
    }
}
