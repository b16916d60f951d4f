/// <summary>
/// Checks the engine object directly, and then through a pipeline for settings made in the scene.
/// Modules can be enabled only between Create and Destroy, while the list of configuration keys is
/// static and needs no engine.
/// </summary>
public class VexilVTests : VisionTest
{
    private const ModuleType Tracking = ModuleType.TRACKING2D;

    [Fact]
    public void AWorldHasOneEngineAtATime()
    {
        var first = new VexilV();
        Should.Throw<VexilVNotCreatedException>(first.Destroy);
        first.Create();
        Should.Throw<VexilVAlreadyCreatedException>(first.Create);
        // The limit holds across objects: a second engine is refused as long as the first one
        // lives.
        Should.Throw<VexilVAlreadyCreatedException>(new VexilV().Create);
        first.EnableModule<Tracking2d>(Tracking);
        first.ModuleIsEnabled(Tracking).ShouldBeTrue();

        first.Destroy();
        Should.Throw<VexilVNotCreatedException>(() => first.GetKnownFrameCount());
        var second = new VexilV();
        second.Create();
        // Enabled modules belong to the engine they were enabled on and do not carry over to the
        // next.
        second.ModuleIsEnabled(Tracking).ShouldBeFalse();
    }

    [Fact]
    public void SettingsAreListedBeforeCreationAndCheckedByNameAndType()
    {
        VexilV.GetConfigurationKeyCount(Tracking).ShouldBe(1);
        VexilV.GetConfigurationKey(Tracking, 0).ShouldBe(new("maxConcurrentInstances", VexilV.ConfigurationType.Int, 3));
        Should.Throw<VexilVConfigException>(() => VexilV.GetConfigurationKey(Tracking, 1));

        var engine = new VexilV();
        engine.Create();
        // A float for an Int key is rejected, not converted. The Try methods answer false to a
        // wrong type or unknown name, where the plain getters throw.
        engine.TrySetConfiguration(Tracking, "maxConcurrentInstances", 2f).ShouldBeFalse();
        engine.TryGetConfiguration(Tracking, "unknown", out int _).ShouldBeFalse();
        Should.Throw<VexilVConfigException>(() => engine.GetConfigurationBool(Tracking, "maxConcurrentInstances"));
    }

    [Fact]
    public void AuthoredSettingsOverrideTypedOnesAndARejectedOneOnlyWarns()
    {
        // Both sources set the same key, and the authored 7 must win over the typed 5. The unknown
        // key must not keep the others from being applied.
        var tracking = new Tracking2dBehaviour
        {
            maxConcurrentInstances = 5,
            nativeConfiguration = new() { bools = [new("unknown", true)], ints = [new("maxConcurrentInstances", 7)] },
        };
        StartPipeline(new FakeCamera(), tracking, new Recognition2dBehaviour { minimumTargetRoughMatchesPercent = 12 });

        var engine = VexilVBehaviour.Instance.VexilV!;
        engine.GetConfigurationInt(Tracking, "maxConcurrentInstances").ShouldBe(7);
        // The field is in percent but the engine takes a fraction, so 12 becomes 0.12.
        engine.GetConfigurationFloat(ModuleType.RECOGNITION2D, "minimumTargetRoughMatchesFraction").ShouldBe(0.12f);
        Problems.ShouldBe(["Unsupported config: unknown = True"]);
    }
}
