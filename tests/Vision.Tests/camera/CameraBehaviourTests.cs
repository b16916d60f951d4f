/*
 * Tests CameraBehaviour from choosing a format and asking for permission to frames, sensor data
 * and the placing of the picture. Most tests give StartPipeline a FakeCamera, queue frames with
 * Capture and call Step, which lets the behaviour take them up. The permission test uses a
 * scripted platform and a simulated table instead. The last test compares independent ways to find
 * the same pixel on the screen.
 */
using System.Runtime.InteropServices;

public class CameraBehaviourTests : VisionTest
{
    [Fact]
    public void TheFirstMatchingFormatOfTheFallbackIsChosen()
    {
        var plugin = new FakeCamera { Formats = [new(1280, 720, 33, 50), new(640, 480, 32, 0), new(640, 480, 30, 70)] };
        var camera = StartPipeline(plugin).VexilCam!;
        plugin.ChosenFormat.ShouldBe(1);
        camera.getCameraHorizontalFOV().ShouldBe(60);
        // Width times height has room for the luma alone. A YUV 4:2:0 frame of this size needs
        // half as much again, 460,800 bytes, so the copy is refused.
        Should.Throw<ArgumentException>(() => camera.getOldestFrameYUVCopy(new byte[640 * 480]));
    }

    [Theory]
    [InlineData(0, true, false, "Error selecting default camera")]
    [InlineData(1, false, false, "Active device does not supported chosen format")]
    [InlineData(1, true, true, null)]
    public void AFailedStartCompletesOnceWithFalse(int cameraCount, bool hasFormats, bool refusesCapture, string? problem)
    {
        NativeVideoFormat[]? formats = hasFormats ? [new(640, 480, 30, 60)] : null;
        var camera = StartPipeline(
            new FakeCamera
            {
                CameraCount = cameraCount,
                Formats = formats,
                RefusesCapture = refusesCapture,
            }
        );
        // StartPipeline has already tried to start the camera once. Its problems are dropped so
        // that the second attempt is judged alone.
        Problems.Clear();
        var results = new List<bool>();
        camera.InitializeCamera(_ => { }, results.Add);
        Step();

        results.ShouldBe([false]);
        if (problem is not null)
            Problems.ShouldHaveSingleItem().ShouldContain(problem);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void ThePermissionIsExplainedThenAskedFor(bool agrees, bool grants)
    {
        var platform = new ScriptedPlatform { AdvisesToExplain = true };
        World.Set<DevicePlatform>(platform);
        CameraPlugins.Use(TestCards.Table());
        // The camera must not start when its object becomes active, or the permission would be
        // asked for before the callbacks below are given.
        var camera = new CameraBehaviour { InitializeCameraImmediately = false };
        World.Add(VisionObject.Build(camera)).IsActive = true;

        var results = new List<bool>();
        camera.InitializeCamera(answer => answer(agrees), results.Add);
        (platform.Asking is not null).ShouldBe(agrees);
        // When the explanation was declined nothing is being asked, and this answer must not lead
        // to a second result.
        platform.Answer(grants);
        Step();

        results.ShouldBe([grants]);
        camera.VexilCam!.captureActive.ShouldBe(grants);
    }

    [Fact]
    public void APausedCameraKeepsOnlyItsNewestFrame()
    {
        var plugin = new FakeCamera();
        var camera = StartPipeline(plugin);
        camera.RecordFrameCreations = true;
        camera.PauseVideo();
        plugin.Capture(10, 20, 30);
        Step();
        camera.CurrentFrameId.ShouldBe(FrameId.NoFrame);
        // The frames of 10 and 20 are dropped while paused. The newest waits in the plugin, so
        // that the first step after the pause shows a current picture.
        plugin.Frames.ShouldBe([30]);

        camera.UnpauseVideo();
        Step();
        camera.GetFrameCreationTime(camera.CurrentFrameId).ShouldBe(30);
        camera.GetFrameCreationTime((FrameId)99).ShouldBe(-1);
    }

    [Fact]
    public void SensorReadingsAreSentInDeviceSpace()
    {
        // Size and offset are those of the marshalled layout, so adding, retyping or reordering
        // fields of the struct fails here.
        Marshal.SizeOf<DeviceSensorData>().ShouldBe(128);
        Marshal.OffsetOf<DeviceSensorData>(nameof(DeviceSensorData.deviceLinearAcceleration)).ShouldBe(80);

        var plugin = new FakeCamera { DisplayOrientation = 180, Mounting = 90 };
        var camera = StartPipeline(plugin);
        var sensors = World.Get<MotionSensors>();
        Read().gyroStatus.ShouldBe(SensorState.UNAVAILABLE);
        sensors.HasGyroscope = true;
        // The gyroscope exists but has given no attitude yet, hence pending rather than available.
        Read().gyroStatus.ShouldBe(SensorState.AVAILABLE_PENDING);

        // A phone that lies flat on its back looks down.
        sensors.Attitude = Quaternion.Identity;
        sensors.HasAccelerometer = true;
        sensors.UserAcceleration = -Vector3.UnitX;
        var data = Read();
        Vector3.Distance(data.GetCameraFacing(camera.VexilCam!), -Vector3.UnitY).ShouldBeLessThan(1e-4f);
        Vector3.Distance(data.GetCameraUp(camera.VexilCam!), Vector3.UnitZ).ShouldBeLessThan(1e-4f);
        // User acceleration comes in units of gravity: -1 becomes -9.81 m/s² on the device's axis.
        // Seen through the camera's axes the sign flips.
        data.deviceLinearAcceleration.v1.ShouldBe(-9.81, tolerance: 1e-4);
        Vector3.Distance(data.deviceLinearAcceleration.GetVector3(camera.VexilCam!), new Vector3(9.81f, 0, 0)).ShouldBeLessThan(1e-4f);

        // Captures a frame and steps first, so that the sensor data belongs to the settings made
        // just before.
        DeviceSensorData Read()
        {
            plugin.Capture(0);
            Step();
            return camera.getSensorData();
        }
    }

    [Theory]
    [InlineData(0, 1000, 500, false)]
    [InlineData(90, 300, 900, false)]
    [InlineData(180, 400, 400, true)]
    [InlineData(270, 1000, 500, true)]
    public void TheQuadAPoseAndAViewportPointAgreeOnWhereAPixelIs(
        int orientation,
        float outputWidth,
        float outputHeight,
        bool hasIntrinsics
    )
    {
        var plugin = new FakeCamera { DisplayOrientation = orientation };
        var camera = StartPipeline(plugin);
        camera.output = World.Add(new SceneObject("Output", Rects.Center(outputWidth, outputHeight))).Add(new RawImage());
        var intrinsics = TestCards.Table().GetIntrinsics(640, 480);
        camera.DetectedIntrinsics = hasIntrinsics ? intrinsics : null;
        plugin.Capture(0);
        Step();

        // The card is 630 by 880 pixels and a ten-thousandth of that in metres, 0.063 by 0.088.
        var size = new Vector2(630, 880);
        var homography = PlanePose.At(new Vector3(0.03f, -0.02f, 0.3f), roll: 40, tilt: 20).Project(size, size / 10000, intrinsics);
        var expected = homography.TargetToViewportPoint(size / 2, camera);
        homography.EstimatePose(630, 880, 6.3f, 8.8f, camera.VexilCam!, out var centre, out _, out _, out _);
        var uv = homography.PerspectiveTransform(size / 2) / new Vector2(640, 480);
        // The quad's local coordinates run from -0.5 to 0.5 and uv from 0 to 1, so the middle is
        // subtracted.
        var onQuad = camera.CameraOutputQuad!.Placement.PointToWorld(new Vector3(uv - new Vector2(0.5f), 0));

        var view = camera.GetEngineCamera();
        var targetSize = new Vector2(view.Target!.Width, view.Target.Height);
        // A quarter turn swaps the sides of the render target, while uv above stays in the
        // unrotated 640 by 480 picture.
        targetSize.ShouldBe(orientation % 180 == 0 ? new Vector2(640, 480) : new Vector2(480, 640));
        Vector2.Distance(ScreenPoints.ToScreen(view, centre) / targetSize, expected).ShouldBeLessThan(1e-3f);
        Vector2.Distance(ScreenPoints.ToScreen(view, onQuad) / targetSize, expected).ShouldBeLessThan(1e-3f);
        // The way back from the screen needs a depth, which is taken from the estimated pose.
        Vector3.Distance(ScreenPoints.ToWorld(view, expected * targetSize, centre.Z), centre).ShouldBeLessThan(0.05f);
        (view.Projection.M22 / view.Projection.M11).ShouldBe(outputWidth / outputHeight, tolerance: 1e-3, "cropped, not squeezed");
    }
}
