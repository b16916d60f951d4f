/// <summary>
/// Drives the whole pipeline with a fake camera to check how frames flow and how the driver starts
/// and stops its components. Components register with the driver, which starts them when it is
/// enabled and shuts them down when it is disabled. Mistakes in the scene end up in Problems and
/// must not disturb the components that were there first.
/// </summary>
public class VexilVBehaviourTests : VisionTest
{
    [Fact]
    public void AFrameIsHeldWhileTheTrackerWaitsAndThenOnlyTheNewestFollows()
    {
        var tracker = FakeTracker.Install();
        var plugin = new FakeCamera();
        var camera = StartPipeline(plugin, new Tracking2dBehaviour());
        var shown = new List<long>();
        // Peek reads the front of the camera's queue, so a frame must still be queued when its
        // update is announced.
        camera.OnCameraPreviewUpdated += () => shown.Add(plugin.Frames.Peek());

        tracker.IsWaiting = true;
        plugin.Capture(1);
        Step();
        // Frame 1 is already held by the waiting tracker, so these three pile up behind it.
        plugin.Capture(2, 3, 4);
        Step(2);
        shown.ShouldBeEmpty();

        tracker.IsWaiting = false;
        Step();
        // The held frame is finished first; then 2 and 3 are dropped in favour of 4, all within
        // one step.
        shown.ShouldBe([1, 4]);
        plugin.Frames.ShouldBeEmpty();
    }

    [Fact]
    public void DisablingTheDriverShutsEachComponentDownOnceEvenIfAHandlerThrows()
    {
        var plugin = new FakeCamera();
        var tracking = new Tracking2dBehaviour();
        var markReader = new MarkReader2dBehaviour();
        StartPipeline(plugin, tracking, markReader);
        var hadModule = new List<bool>();
        tracking.OnWillShutDown += () => throw new InvalidOperationException();
        // Records whether the module still exists when the handler runs, since handlers may need
        // it one last time.
        markReader.OnWillShutDown += () => hadModule.Add(markReader.MarkReader2d is not null);

        VexilVBehaviour.Instance.IsEnabled = false;
        // The reader was already shut down with the driver, so this must not raise its event
        // again: the list holds a single entry.
        markReader.IsEnabled = false;

        hadModule.ShouldBe([true]);
        plugin.IsCapturing.ShouldBeFalse();
        tracking.IsStarted.ShouldBeFalse();
        VexilVBehaviour.Instance.VexilV.ShouldBeNull();
    }

    [Fact]
    public void AComponentBeforeItsDriverIsStartedWithIt()
    {
        var tracking = new Tracking2dBehaviour();
        var driver = new VexilVBehaviour { IsEnabled = false };
        World.Add(new SceneObject { Components = [tracking, driver] });
        // IsRunning is already true for a component that is registered, though its driver is
        // disabled and it has not started.
        driver.IsRunning<Tracking2dBehaviour>().ShouldBeTrue();
        tracking.IsStarted.ShouldBeFalse();
        driver.IsEnabled = true;
        tracking.IsStarted.ShouldBeTrue();
    }

    [Fact]
    public void MistakesInTheSceneAreNamedAndLeaveTheFirstComponentsWorking()
    {
        // This has to come first, while no tracking component exists in the world.
        Should.Throw<VexilVException>(() => Tracking2dBehaviour.Instance).Message.ShouldBe("This behaviour doesn't exist");
        World.Add(new SceneObject { Components = [new MarkReader2dBehaviour()] });
        StartPipeline(new FakeCamera(), new Tracking2dBehaviour());
        // The duplicates are destroyed at once, and their going must not unregister the first
        // driver or its tracking component.
        World.Add(new SceneObject { Components = [new VexilVBehaviour(), new Tracking2dBehaviour()] }).DestroyNow();

        Problems.Count.ShouldBe(3);
        Problems[0].ShouldContain("No VexilVBehaviour component found - must exist to use wrappers");
        Problems[1].ShouldContain("Multiple instances of VexilVBehaviour detected in scene");
        Problems[2].ShouldContain(nameof(ArgumentException));
        VexilVBehaviour.Instance.IsRunning<Tracking2dBehaviour>().ShouldBeTrue();
        VexilVBehaviour.Instance.VexilV!.ModuleIsEnabled(ModuleType.TRACKING2D).ShouldBeTrue();
    }
}
