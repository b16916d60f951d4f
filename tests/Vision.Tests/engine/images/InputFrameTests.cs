/// <summary>
/// Hands one rendered card to a bare engine in several pixel layouts and expects its corner at the
/// same place each time. The test rearranges the picture itself, tells the engine how it did so,
/// and reads the homography straight from the recognition module.
/// </summary>
public class InputFrameTests : VisionTest
{
    [Theory]
    [InlineData(FrameFormat.RGBA8, new[] { 0, 1, 2, 3 }, false, false)]
    [InlineData(FrameFormat.BGRA8, new[] { 2, 1, 0, 3 }, true, false)]
    [InlineData(FrameFormat.ARGB8, new[] { 3, 0, 1, 2 }, false, true)]
    public void ACardIsFoundAtTheSamePlaceInEveryLayout(FrameFormat format, int[] channels, bool isUpsideDown, bool isMirrored)
    {
        var card = TestCards.Lying(0, 1, x: 0.05f, y: 0.01f);
        var frame = new RgbaImage(1280, 720);
        TestCards.Table(card).TryRead(0, frame);
        var pixels = new byte[frame.Pixels.Length];
        for (var i = 0; i < pixels.Length; i++)
        {
            var (y, x) = Math.DivRem(i / 4, 1280);
            // Looks up the source byte for each output byte. In the mirrored ARGB case, byte 0 is
            // the alpha of the last pixel in the row: (0 * 1280 + 1279) * 4 + 3 = 5119.
            pixels[i] = frame.Pixels[((isUpsideDown ? 719 - y : y) * 1280 + (isMirrored ? 1279 - x : x)) * 4 + channels[i % 4]];
        }

        var engine = new VexilV();
        engine.Create();
        var recognition = engine.EnableModule<Recognition2d>(ModuleType.RECOGNITION2D);
        TestCards.CreateTargets(count: 1)[0].ProvideToRecognition2d(recognition);
        var origin = isUpsideDown ? VexilCam.ImageOrigin.BOTTOM_LEFT : VexilCam.ImageOrigin.TOP_LEFT;
        engine.ProvideInputFrame(format, pixels, 1280, 720, origin, isMirrored, 1, 1, 1, 0, default);
        Array.Clear(pixels); // the engine has its own copy
        // Has to come before the result is read, as no tracker runs here to report that it is
        // done.
        recognition.NotifyTracking2dFinished();

        var found = new Outline(recognition.GetInstanceInInput(0).homography, new Vector2(630, 880));
        Vector2.Distance(found.TopLeft, card.OutlineAt(0, TestCards.Intrinsics)!.Value.TopLeft).ShouldBeLessThan(2);
    }
}
