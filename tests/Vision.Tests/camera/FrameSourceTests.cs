/*
 * Tests where camera frames come from and how they reach the pipeline: picture folders, videos,
 * simulated tables and sources that fail or hang. Some tests run a whole ScanRig and look at the
 * recognised tags, while others drive a source or a CameraPlugin by hand. Under the manual clock
 * time moves with Step. The tests for failing and stalled sources use a clock that runs by itself,
 * so they wait with a time limit.
 */
using ZXing;

public class FrameSourceTests : VisionTest
{
    [Fact]
    public void AFolderOfPicturesOfAnotherSizeIsPlayedInOrder()
    {
        var frame = new RgbaImage(1600, 900);
        // Both pictures carry tag 5 and differ in the card, so the name found at the end tells
        // which picture was played last.
        foreach (var (name, card) in new[] { ("a", 0), ("b", 1) })
        {
            TestCards.Table(TestCards.Lying(card, 5)).TryRead(0, frame);
            frame.SavePng(Path.Combine(Folder, name + ".png"));
        }
        using var rig = new ScanRig(new CameraConfig { source = CameraSource.Recording, path = Folder }.CreateSource(), TestCards.Sets);
        rig.Step(5);
        rig.Tags.ShouldHaveSingleItem().TargetName.ShouldBe(TestCards.NameOf(1));
    }

    [Fact]
    public void AVideoIsPlayedAtItsOwnSpeed()
    {
        // An uncompressed grey video of ten frames a second, each brighter than the last.
        var path = Path.Combine(Folder, "clip.y4m");
        // The four frames have the grey values 50, 100, 150 and 200, one byte per pixel as the
        // mono header declares.
        var frames = Enumerable.Range(0, 4).SelectMany(i => "FRAME\n"u8.ToArray().Concat(Enumerable.Repeat((byte)(50 + 50 * i), 64 * 48)));
        File.WriteAllBytes(path, [.. "YUV4MPEG2 W64 H48 F10:1 Ip A1:1 Cmono\n"u8, .. frames]);
        var source = new CameraConfig { source = CameraSource.Recording, path = path }.CreateSource();
        var frame = new RgbaImage(640, 480);

        source.Open(PresetCaptureFormat.SMALL_30FPS).ShouldBeTrue();
        // At ten frames a second, 0.2 s is frame 2, whose grey is 50 + 50 * 2 = 150.
        source.TryRead(0.2, frame).ShouldBeTrue();
        ((int)frame.Pixels[0]).ShouldBeInRange(140, 160);
        // 0.23 s still falls on frame 2, so there is nothing new to read. The four frames last 0.4
        // s, so 1 s lies behind the end.
        source.TryRead(0.23, frame).ShouldBeFalse();
        source.TryRead(1, frame).ShouldBeFalse();
        source.Close();
    }

    /// <summary>
    /// The number is the count of cameras that the source offers. Null means that the file itself
    /// is refused, for an unknown source or a field of view that is out of range.
    /// </summary>
    [Theory]
    [InlineData("""{ "source": "Webcam", "device": 987 }""", 0)]
    [InlineData("""{ "source": "Recording", "path": "missing" }""", 0)]
    [InlineData("""{ "source": "Table", "path": "missing" }""", 1)]
    [InlineData("""{ "source": "Telescope" }""", null)]
    [InlineData("""{ "source": "Table", "horizontalFieldOfView": 180 }""", null)]
    public void TheConfigurationChoosesTheCamera(string json, int? cameraCount)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "Client", "ChangeInProduction"));
        File.WriteAllText(Path.Combine(folder.FullName, "cameraConfig.json"), json);
        // The folder has to be registered before Create is called, or the file written above is
        // not found.
        World.Application.ConfigFolders.Add(Folder);
        var plugin = World.Get<CameraPlugins>().Create();
        plugin.refreshCameras();

        if (cameraCount is { } expected)
            plugin.getCameraCount().ShouldBe(expected);
        else
            Problems.ShouldHaveSingleItem().ShouldContain("cameraConfig.json is refused");
    }

    [Fact]
    public void ATableShowsTheCardPicturesOfAFolderAndNamesABrokenOne()
    {
        // The file has the name of a picture but holds text. It must be reported by name without
        // keeping the good card off the table.
        File.WriteAllText(Path.Combine(Folder, "broken.png"), "no picture");
        TestCards.Print(2, 31).SavePng(Path.Combine(Folder, "card.png"));
        using var rig = new ScanRig(new CameraConfig { source = CameraSource.Table, path = Folder }.CreateSource(), TestCards.Sets);
        rig.Step(24);
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(31UL);
        Problems.ShouldHaveSingleItem().ShouldContain("broken.png");
    }

    [Fact]
    public void AFullQueueKeepsTheFrameThatThePipelineHoldsAndTheNewestTwo()
    {
        var plugin = new CameraPlugin(new FailingSource(failureCount: 0));
        plugin.startCapture();
        for (var frame = 0; frame < 7; frame++)
        {
            Step();
            plugin.getAvailableFrameCount(); // under a manual clock, this captures
        }

        var timestamps = new List<long>();
        // The clock stands still here, so asking for the count adds no frame and the loop ends
        // once the queue is empty.
        for (; plugin.getAvailableFrameCount() > 0; plugin.discardOldestFrame())
            timestamps.Add(plugin.getOldestFrameTimestamp());
        // Seven frames at 30 a second are stamped 33, 66, 100, 133, 166, 200 and 233 ms. The first
        // stays because the pipeline may still be using it, and the four between it and the newest
        // two are dropped.
        timestamps.ShouldBe([33, 200, 233]);
    }

    [Fact]
    public void CaptureContinuesAfterASourceThrowsAndLogsItOnce()
    {
        using var rig = new ScanRig(new FailingSource(failureCount: 3), [], inRealTime: true);
        var shownFrames = 0;
        rig.Camera.OnCameraPreviewUpdated += () => shownFrames++;

        var clock = rig.World.Clock;
        // Frames arrive in real time, so the loop steps until one is shown and gives up after 60
        // seconds instead of hanging.
        for (var end = clock.RealTime + 60; shownFrames == 0 && clock.RealTime < end; clock.Sleep(0.01))
            rig.Step();

        shownFrames.ShouldBePositive();
        rig.Errors.ShouldHaveSingleItem().ShouldContain("The cable is loose");
    }

    [Fact]
    public void AStalledCameraDoesNotBlockStoppingAndIsClosedWhenItsReadEnds()
    {
        using var source = new StalledSource();
        using var world = new World(new Clock(runsByItself: true));
        using var scope = world.Enter();
        var plugin = new CameraPlugin(source);
        plugin.startCapture();
        StalledSource.WaitFor(source.ReadStarted).ShouldBeTrue();

        // The read is still blocked at this point. Stopping has to return anyway and leave the
        // closing to the end of that read.
        plugin.stopCapture();

        source.Closed.IsSet.ShouldBeFalse();
        // Until the old read has ended, the source is still in use and a new start is refused.
        plugin.startCapture().ShouldBeFalse();
        source.Resumed.Set();
        StalledSource.WaitFor(source.Closed).ShouldBeTrue();
    }

    [Fact]
    public void ABarcodeIsReadAndItsPointsAreShownForAMoment()
    {
        var code = new BarcodeWriterPixelData { Format = BarcodeFormat.QR_CODE, Options = { Width = 315, Height = 440 } }.Write("Duskmire");
        var picture = new RgbaImage(code.Width, code.Height);
        // The pixel bytes are copied without swapping channels, which does no harm to a code that
        // is black and white.
        code.Pixels.CopyTo(picture.Pixels, 0);
        // The camera's Y axis points down, so a Y of -0.03 puts the code above the middle and an X
        // of 0.06 to the right of it.
        var table = TestCards.Table(new TableCard(picture, _ => PlanePose.At(new Vector3(0.06f, -0.03f, 0.3f))));
        var barcodes = new BarcodeBehaviour();
        var camera = StartPipeline(new CameraPlugin(table), barcodes);
        var output = World.Add(new SceneObject("Output", Rects.Center(1280, 720)));
        camera.output = output.Add(new RawImage());
        var dot = new Template("Dot", () => new SceneObject("Dot", Rects.At(0, 1, 4, 4)));
        World
            .Add(new SceneObject())
            .Add(
                new BarcodeResultPointHelper
                {
                    dotPrefab = dot,
                    barcodeBehaviour = barcodes,
                    cameraBehaviour = camera,
                }
            );
        var texts = new List<string>();
        barcodes.OnBarcodeFound += result => texts.Add(result.Text);

        Step();
        texts.ShouldBe(["Duskmire"]);
        output.Children.ShouldNotBeEmpty();
        // Positions count from the middle of the 1280 by 720 output with Y upwards, so this
        // rectangle is its upper right quarter.
        var upperRightQuarter = new Rect(0, 0, 640, 360);
        foreach (var place in output.Children.Select(shown => shown.Placement.LocalPosition))
            upperRightQuarter.Contains(new Vector2(place.X, place.Y)).ShouldBeTrue($"a dot lies at {place}");
        // Pausing stops new frames and with them new dots. The dots already shown must vanish by
        // themselves within nine steps.
        camera.PauseVideo();
        Step(9);
        output.Children.ShouldBeEmpty();
    }

    private sealed class StalledSource : IFrameSource, IDisposable
    {
        public ManualResetEventSlim ReadStarted { get; } = new();

        public ManualResetEventSlim Resumed { get; } = new();

        public ManualResetEventSlim Closed { get; } = new();

        public string Name => "Stalled";

        public bool IsAvailable => true;

        public float HorizontalFieldOfView => 60;

        /// <summary>
        /// The limit turns a signal that never comes into a failed assertion instead of a test run
        /// that hangs.
        /// </summary>
        public static bool WaitFor(ManualResetEventSlim signal) => signal.Wait(TimeSpan.FromSeconds(60));

        public bool Open(PresetCaptureFormat format) => true;

        /// <summary>
        /// Reports that a read has begun and then blocks its caller until the test sets Resumed.
        /// </summary>
        public bool TryRead(double seconds, RgbaImage frame)
        {
            ReadStarted.Set();
            return WaitFor(Resumed);
        }

        public void Close() => Closed.Set();

        public void Dispose()
        {
            ReadStarted.Dispose();
            Resumed.Dispose();
            Closed.Dispose();
        }
    }

    private sealed class FailingSource(int failureCount) : IFrameSource
    {
        private int readCount;

        public string Name => "Failing";

        public bool IsAvailable => true;

        public float HorizontalFieldOfView => 60;

        public bool Open(PresetCaptureFormat format) => true;

        /// <summary>
        /// The count rises even when the read throws. With a failureCount of 3, the first three
        /// reads throw and the fourth succeeds, leaving the frame's pixels as they are.
        /// </summary>
        public bool TryRead(double seconds, RgbaImage frame) =>
            readCount++ < failureCount ? throw new IOException("The cable is loose") : true;

        public void Close() { }
    }
}
