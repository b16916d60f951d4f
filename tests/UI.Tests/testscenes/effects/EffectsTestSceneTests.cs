/// <summary>
/// Plays the effects scene, where a card attacks a hero, and checks it at chosen moments: during
/// the hit, after it, after many button clicks and after triggers that fit no effect. The timing
/// rests on TestScene's fixed frames, and disposing the scene fails the test if an error was
/// logged.
/// </summary>
public sealed class EffectsTestSceneTests : IDisposable
{
    private readonly TestScene scene = new(EffectsTestScene.Build);

    private VFX_Test_Card Card => scene.Find<VFX_Test_Card>();

    private VFX_Test_Hero Hero => scene.Find<VFX_Test_Hero>();

    public void Dispose() => scene.Dispose();

    [Fact]
    public void TheSequenceHitsTheHeroAndLeavesNothingBehind()
    {
        // 3.7 s falls within the hit: the projectile is at the hero and the damage is on show. 3 s
        // later the glow, number and feedback are hidden again.
        scene.Wait(3.7);
        (Card.CurrentCorner, Hero.HealthOrbText.Text, Hero.DamageFeedback.IsActive).ShouldBe((1, "27", true));
        Card.ProjectileInstance!.Placement.Position.ShouldBe(Hero.Placement.Position);

        scene.Wait(3);
        SceneObject[] shown = [Card.GlowRed[0], Card.CenterNumberScale, Hero.DamageFeedback, Hero.HeroTurn];
        shown.ShouldAllBe(static it => !it.IsActive);
        (Card.ProjectileInstance == null).ShouldBeTrue();
        scene.Messages.ShouldNotContain(static text => text.Contains("nothing"));
    }

    [Fact]
    public void EveryButtonWorksAtEveryCornerAndAllProjectilesAreRemoved()
    {
        // Inactive particles count too, so a projectile that is merely hidden would be found as
        // left over.
        var objectCount = scene.Root.GetAllInChildren<Particles>(includeInactive: true).Count;
        for (var round = 0; round < 5; round++)
        {
            foreach (var button in scene.Root.GetAllInChildren<Button>())
                scene.Click(button.Object);
        }
        scene.Wait(8);
        scene.Root.GetAllInChildren<Particles>(includeInactive: true).Count.ShouldBe(objectCount);

        // The spins and the current corner have stayed in step.
        var corner = Card.CornerTransform[Card.CurrentCorner].Placement.Position - Card.Placement.Position;
        (corner.X < 0, corner.Y > 0).ShouldBe((true, true));
    }

    [Fact]
    public void UnexpectedTriggersCauseNoErrors()
    {
        // The automatic sequence is switched off so that it doesn't mix its own triggers with
        // those below.
        scene.Find<VFX_Test_Sequence>().IsEnabled = false;
        Card.Trigger("ShowGlow", 0);
        Card.Trigger("HideGlow", 0);
        Card.Trigger("AttackEngage", 0);
        Card.CardAttackEngage.IsPlaying.ShouldBeTrue();
        Card.Trigger(null, 0);
        Hero.Trigger("ShowGlow", 0);
        var launcher = scene.Find<VFX_Test_Projectile>();
        // The cast accepts any number, and a size of 7 still ends in the small impact that is
        // looked up by name below.
        launcher.impactSize = (VFX_Test_Projectile.ImpactSize)7;
        launcher.SpawnProjectile();

        scene.Wait(1.5);
        (Card.GlowRed[0].IsActive, Card.CardAttackEngage.IsPlaying).ShouldBe((false, false));
        scene.Messages.Count(static text => text.EndsWith("nothing", StringComparison.Ordinal)).ShouldBe(2);
        scene.World.FindNamed("Small impact(Clone)").ShouldNotBeNull();
    }
}
