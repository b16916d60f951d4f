/*
 * Tests how the mapping behaviour loads its vocabulary and when it places a recognised target in
 * the map. The vocabulary tests start a pipeline on an empty scene and step the world until the
 * load has ended well or badly. The placement test opens the example map and feeds sightings to
 * the behaviour by hand, so the distance moved is exact.
 */
using VisionTool;

public class Mapping3dBehaviourTests : VisionTest
{
    [Theory]
    [InlineData("missing", "Error loading binary asset")]
    [InlineData("damaged", "The vocabulary is damaged")]
    public void AnUnusableVocabularyIsLogged(string name, string error)
    {
        // Only this file is written; the other case names a path that does not exist.
        File.WriteAllBytes(Path.Combine(Folder, "damaged"), new byte[500]);
        var mapping = Start(Path.Combine(Folder, name));
        World.StepUntil(() => Problems.Count > 0);
        Problems.ShouldHaveSingleItem().ShouldContain(error);
        mapping.Mapping3d!.IsBagOfWordsVocabularyLoaded().ShouldBeFalse();
    }

    [Fact]
    public void AVocabularyFromTheToolIsAnnouncedOnce()
    {
        var path = Path.Combine(Folder, "words");
        var picture = Path.Combine(Folder, "picture.png");
        new RgbaImage(64, 64).SavePng(picture);
        // A blank picture yields no vocabulary, and the failed attempt must not stop the next one
        // from using the same path.
        VocabularyTool.TryBuild([picture], path).ShouldBeFalse();
        TestCards.Print(card: 0, tag: 1).SavePng(picture);
        VocabularyTool.TryBuild([picture], path).ShouldBeTrue();

        var mapping = Start(path);
        var announcements = 0;
        mapping.OnVocabularyLoaded += () => announcements++;
        // The second round runs after the behaviour was disabled and enabled again: the vocabulary
        // must be loaded, but not announced a second time.
        for (var start = 0; start < 2; start++)
        {
            World.StepUntil(() => mapping.Mapping3d!.IsBagOfWordsVocabularyLoaded());
            Step(2);
            mapping.IsEnabled = false;
            mapping.IsEnabled = true;
        }
        announcements.ShouldBe(1);
        Problems.ShouldBeEmpty();
    }

    /// <summary>
    /// The first sighting is at 0 and the second at 0.3, so a last one at 0.6 is half a width away
    /// only from the first. That one must therefore still be in the history: three filmed frames
    /// and LENGTH - 3 more just fit, one more pushes it out. Repeated sightings must not place the
    /// target again.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 0, 0, false)]
    [InlineData(0.6f, 0, 0, true)]
    [InlineData(0.6f, 3, 0, true)]
    [InlineData(0.6f, 0, Mapping3dBehaviour.FRAME_HISTORY_LENGTH - 3, true)]
    [InlineData(0.6f, 0, Mapping3dBehaviour.FRAME_HISTORY_LENGTH - 2, false)]
    public void ATargetIsPlacedOnceTheCameraHasMovedByHalfItsWidth(float movedWidths, int repeats, int laterFrames, bool isPlaced)
    {
        using var rig = ExampleMap.Open(out _);
        var frames = new List<FrameId>();
        rig.Mapping.OnFrameReady += (id, _, _, _) =>
        {
            frames.Add(id);
            // Enough further frames push the first out of the history. Repeating the third is quicker than filming them.
            if (frames.Count == 3)
                for (var i = 1; i <= laterFrames; i++)
                    rig.Mapping.Execute(id + i);
        };
        var placed = 0;
        rig.Mapping.OnTarget2dMapped += (_, _, _) => placed++;
        var target = TestCards.CreateTargets(count: 1)[0];
        rig.Step(3);

        // This id comes after the last collected frame. Were the sighting used, its five widths of
        // distance would place the target even in the 0.4 case.
        See(frames[^1] + 1, widths: -5);
        See(frames[0], widths: 0);
        See(frames[1], widths: 0.3f);
        for (var i = 0; i <= repeats; i++)
            See(frames[2], movedWidths);

        placed.ShouldBe(isPlaced ? 1 : 0);

        void See(FrameId frame, float widths)
        {
            // Moves the card instead of the camera, which gives the same relative motion. The
            // width is in millimetres and the pose in metres.
            var pose = PlanePose.At(new Vector3(widths * PrintedCard.Width / 1000, 0, 0.3f));
            var camera = new TableSource(new TableScene()).GetIntrinsics(640, 480);
            var homography = pose.Project(new Vector2(target.PixelWidth, target.PixelHeight), PrintedCard.Size / 1000, camera);
            rig.Mapping.OnRecognition2dActiveInstance(frame, target, new Recognition2d.ActiveInstance(target.Id, 1, 0, homography));
        }
    }

    private Mapping3dBehaviour Start(string vocabulary)
    {
        var mapping = new Mapping3dBehaviour { vocabularyLoadPathOrb = vocabulary };
        StartPipeline(new CameraPlugin(new TableSource(new TableScene())), mapping);
        return mapping;
    }
}
