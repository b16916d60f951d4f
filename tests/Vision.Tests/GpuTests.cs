/*
 * Runs the vision pipeline with real rendering and real print output. One test films a simulated
 * table and compares the preview on the GPU with the camera image, including the debug markers.
 * The other prints cards to a PDF, turns it into an image, films the cut-out cards and looks up
 * the tags that were read. Both use a ScanRig, which has to be stepped several times before
 * results can be checked.
 */
using System.Diagnostics;
using SkiaSharp;
using Tarvel.Infrastructure;
using VisionTool;

/// <summary>The tests that need the GPU. They share one class, because a process can have only one window at a time.</summary>
public class GpuTests : VisionTest
{
    [Fact]
    public void ThePreviewShowsEachNewFrameUprightAndInColourWithTheDebugMarkersOnTheDots()
    {
        using var hiddenWindow = new Screenshots.HiddenWindow();
        hiddenWindow.Do(window =>
        {
            var table = TestCards.Table();
            using var rig = new ScanRig(table, TestCards.Sets);
            rig.World.Get<Screen>().Renderer = window.Renderer;
            rig.Camera.output = new RawImage();
            var preview = new SceneObject("Preview", Rects.Fill()) { Components = [rig.Camera.output] };
            rig.World.Add(new SceneObject { Components = [new Canvas()], Children = [preview] });
            rig.Vision.Add(new MarkReaderDebugOutput { showTrackingReads = true });
            var target = new RenderTexture(1280, 720);
            window.Renderer.Capture = target;
            // The card is laid down after the first frames, so a preview that stayed on an early
            // frame would fail the comparison.
            rig.Step(2);
            table.Scene = new TableScene(TestCards.Lying(0, 0x123456789ABC, x: 0.05f, y: -0.02f));
            rig.Step(7);

            var shown = new PixelTexture(1280, 720);
            window.Renderer.Read(target, shown.Pixels);
            var expected = new RgbaImage(1280, 720);
            // Asks the table for the frame at the time the rig last used, so both images show the
            // same moment.
            table.TryRead(rig.FrameTime, expected);
            var difference = 0;
            for (var i = 0; i < 1280 * 720; i++)
            {
                // The texture has its bottom row first and the expected image its top row, so the
                // row is mirrored: row 0 is read from row 719. Red and blue are compared because
                // swapped channels would show there.
                var pixel = shown.Pixels[(719 - i / 1280) * 1280 + i % 1280];
                difference += Math.Abs(pixel.R - expected.Pixels[4 * i]) + Math.Abs(pixel.B - expected.Pixels[4 * i + 2]);
            }
            (difference / (2.0 * 1280 * 720)).ShouldBeLessThan(3);

            // Bit 2 of this tag is set, and its dot lies at 15.2 and 4.2 mm.
            var dot = rig.Tracked.Single().Homography.PerspectiveTransform(new Vector2(152, 42));
            var marker = shown.Pixels[(719 - (int)dot.Y) * 1280 + (int)dot.X];
            (marker.G - marker.R).ShouldBeGreaterThan(100);
            rig.Errors.ShouldBeEmpty();
        });
    }

    [Fact]
    public void ThePrintersPdfIsReadWhenFilmedAndAnOpenRegistryKnowsItsTags()
    {
        const int PixelsPerMillimetre = 10;
        World.Application.PersistentFolder = Folder;
        TagRegistry.Open(); // as a running server has
        var all = PrintableCard.ListAll(Application.FindContent());
        // The first, the last and one in between, to cover different parts of the list.
        PrintableCard[] designs = [all[0], all[40], all[^1]];

        // An unknown name gives exit code 2. The next run shows that cards are found by display
        // name in any case and by target name.
        CardPrinter.Run(Folder, ["No such card"], TextWriter.Null).ShouldBe(2);
        CardPrinter
            .Run(Folder, [designs[0].ToString().ToUpperInvariant(), designs[1].TargetName, designs[2].TargetName], TextWriter.Null)
            .ShouldBe(0);

        if (!OperatingSystem.IsWindows())
            File.GetUnixFileMode(Path.Combine(Folder, "printed")).HasFlag(UnixFileMode.OtherExecute).ShouldBeFalse("the tags are secret");

        var pdf = Path.Combine(Folder, "printed", "1", "sheet.pdf");
        // 254 dots per inch are 10 per millimetre, which must agree with PixelsPerMillimetre. With
        // -singlefile no page number is added, so the result is sheet.png. pdftoppm has to be on
        // the path.
        using var poppler = Process.Start("pdftoppm", ["-r", "254", "-png", "-singlefile", pdf, Path.Combine(Folder, "sheet")]);
        poppler.WaitForExit();
        using var page = SKImage.FromEncodedData(Path.Combine(Folder, "sheet.png"));
        var cutOut = designs.Select(
            (_, i) =>
            {
                var corner = CardSheet.GetPosition(i) * PixelsPerMillimetre;
                // 63 by 88 mm at 10 pixels per millimetre. Drawing the page at the negative corner
                // leaves just this card in the image.
                var card = new RgbaImage(630, 880);
                card.Draw(canvas => canvas.DrawImage(page, -corner.X, -corner.Y, SKSamplingOptions.Default));
                // The cards lie side by side at x = -0.095, 0 and 0.095, rolled by 0, 15 and 30
                // degrees and all tilted by 20.
                return new TableCard(card, _ => PlanePose.At(new Vector3(0.095f * (i - 1), 0, 0.3f), roll: 15 * i, tilt: 20));
            }
        );
        var table = TestCards.Table([.. cutOut]);

        // The committed sets, because the content check does not notice a change in the layout of a face.
        var setFiles = Directory.GetFiles(Path.Combine(Application.FindContent(), "bundles", CardTargetSets.BundleName));
        // GetFiles promises no order, so the files are sorted to load the sets the same way each
        // time.
        using var rig = new ScanRig(table, setFiles.Order().Select(file => new PreloadedTargetSet(file, File.ReadAllBytes(file))));
        rig.Step(8);

        rig.Tags.Select(read => read.TargetName).ShouldBe(designs.Select(card => card.TargetName), ignoreOrder: true);
        // Sorting the sightings from left to right pairs them with the cards, which were laid out
        // in that order.
        foreach (var (sighting, card) in rig.Tracked.OrderBy(sighting => sighting.Outline.Centre.X).Zip(table.Scene.Cards))
            sighting.CornerErrors(card.OutlineAt(0, TestCards.Intrinsics)!.Value).Max().ShouldBeLessThan(2);

        using var server = World.Enter();
        // The registry was opened before the cards were printed, so a successful claim shows that
        // it finds tags added later.
        foreach (var read in rig.Tags)
        {
            TagRecord? record = null;
            // The record is checked right after the call, which relies on ClaimTag running its
            // callback before it returns.
            new MockTagRegistryService().ClaimTag(new TagHolder("user", "account"), read.Tag, claim => record = claim.Record);
            (record.ShouldNotBeNull().sku ?? $"{record.cardId}").ShouldBe(read.TargetName);
        }
    }
}
