/// <summary>
/// Follows target sets from loading to their delivery to recognition and tracking, in a running
/// pipeline. Target2dBehaviour moves through states as files arrive and hands the targets over
/// once; modules that restart need them again. The tests cover files that cannot be loaded,
/// restarts of modules, and calls that come at the wrong time.
/// </summary>
public class Target2dBehaviourTests : VisionTest
{
    [Fact]
    public void AutomaticLoadingEndsAlthoughFilesAreMissingOrBroken()
    {
        File.WriteAllBytes(Path.Combine(Folder, "cards.vexilvdb"), TestCards.Sets[0].Bytes!);
        File.WriteAllBytes(Path.Combine(Folder, "broken.vexilvdb"), [3, 0]);
        var targets = new Target2dBehaviour
        {
            targetSetRootType = TargetSetLocationType.Raw,
            TargetSetRootPath = Folder,
            AutomaticallyLoadTargetSets = true,
        };
        // The set with no file and the one with only two bytes come before the good one, so
        // neither failure may end the loading early.
        Array.ForEach(["missing", "broken", "cards"], targets.ActivateTargetSet);
        StartPipeline(new FakeCamera(), targets, new Recognition2dBehaviour());

        // Execute is called by hand on each pass, until the state says that the targets have been
        // handed over.
        World.StepUntil(() =>
        {
            targets.Execute();
            return targets.state == Target2dWrapperState.TARGETS_UPLOADED_TO_NATIVE;
        });

        targets.TargetManager!.RefusedSets.ShouldBe(["missing", "broken"], ignoreOrder: true);
        targets.TargetManager.GetTargets().Count.ShouldBe(TestCards.KnownCount);
    }

    [Fact]
    public void AModuleThatRestartsIsServedAgain()
    {
        // Two sets, because their marks share one id.
        var all = TestCards.CreateTargets(count: 2);
        using var rig = new ScanRig(
            TestCards.Table(TestCards.Lying(1, 8)),
            [TestCards.CreateSet("first", [all[0]]), TestCards.CreateSet("second", [all[1]])]
        );
        var handOvers = 0;
        // Subscribed before the first step, so the initial hand-over counts as well: one at the
        // start and one after the restarts make 2.
        Target2dBehaviour.Instance.OnTargetsLoaded += () => handOvers++;
        rig.Step();
        // Both modules restart before the next step, and a single further hand-over has to serve
        // them together.
        foreach (var module in new BaseBehaviour[] { MarkReader2dBehaviour.Instance, Tracking2dBehaviour.Instance })
        {
            module.IsEnabled = false;
            module.IsEnabled = true;
        }
        rig.Step(8);

        handOvers.ShouldBe(2);
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(8UL);
        rig.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void LoadingTwiceAndRestartingRecognitionAloneAreErrors()
    {
        using var rig = new ScanRig(TestCards.Table(), TestCards.Sets);
        // The sets are delivered during this step; only then is a further call to LoadTargets one
        // too many.
        rig.Step();
        Should
            .Throw<VexilVException>(() => Target2dBehaviour.Instance.LoadTargets(TestCards.Sets))
            .Message.ShouldBe("Can only load targets when not previously loaded");

        // Recognition is restarted alone here. The mistake surfaces in the next step as a logged
        // error, not as an exception.
        Recognition2dBehaviour.Instance.IsEnabled = false;
        Recognition2dBehaviour.Instance.IsEnabled = true;
        rig.Step();
        rig.Errors.ShouldHaveSingleItem().ShouldContain("Can't disable and re-enable Recognition2d without also disabling");
    }
}
