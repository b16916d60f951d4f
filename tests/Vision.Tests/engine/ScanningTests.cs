/*
 * Runs the full scanning pipeline on rendered frames and compares tracked outlines and tag reads
 * with the scene they were rendered from. Each test builds a ScanRig on a frame source, advances
 * it with Step, and then looks at Tracked, Tags and Errors, which the rig gathers as frames go by.
 * Swapping table.Scene between steps changes what the next frames show. The behaviours are reached
 * through their static Instance, so a test sets options and adds handlers only after it has made
 * the rig. Step counts are part of the expectations: they bound how soon a card must be found,
 * lost or read.
 */
using SkiaSharp;
using static TestCards;

/// <summary>The whole pipeline with the real engine, on rendered frames.</summary>
public class ScanningTests
{
    [Fact]
    public void FindsThreeCardsWithTwoAlikeAndReadsEachTagOnce()
    {
        // Listed from left to right (x = -0.1, 0, 0.1), because the outlines are later paired with
        // this array by position.
        TableCard[] cards = [Lying(1, 0xA1, x: -0.1f, roll: 170), Lying(2, 0xB2B2B2B2B2B2), Lying(1, 0xFFFFFFFFFFFF, x: 0.1f, roll: -30)];
        using var rig = new ScanRig(Table(cards), Sets);
        rig.Step(8);

        // The whole list is compared, so a second read of the same card would fail as surely as a
        // missing one.
        rig.Tags.Select(read => (read.TargetName, read.Tag))
            .ShouldBe([(NameOf(1), 0xA1UL), (NameOf(2), 0xB2B2B2B2B2B2UL), (NameOf(1), 0xFFFFFFFFFFFFUL)], ignoreOrder: true);
        // Two cards share a name, so sightings are matched to cards by the x of their centres. Zip
        // stops at the shorter list, which is why the count needs its own check below.
        foreach (var (sighting, card) in rig.Tracked.OrderBy(sighting => sighting.Outline.Centre.X).Zip(cards))
            sighting.CornerErrors(card.OutlineAt(0, Intrinsics)!.Value).Max().ShouldBeLessThan(2);
        rig.Tracked.Count.ShouldBe(3);
        rig.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void FindsNothingOnAnEmptyTableNorInAnUnknownCardWithTheSameFrame()
    {
        var table = Table();
        using var rig = new ScanRig(table, Sets);
        var counts = new List<int>();
        Recognition2dBehaviour.Instance.OnFrameAnalysed += (_, count) => counts.Add(count);
        rig.Step(4);
        table.Scene = new TableScene(Lying(Unknown, 5));
        rig.Step(3);

        // Seven steps give just three analysed frames, so a search does not end on every step.
        // Each must report zero instances, with the empty table as with the unknown card.
        counts.ShouldBe([0, 0, 0]);
        // Zero instances would also come out if the unknown card had never been compared with a
        // target. The match records show that it was compared and then turned down.
        Recognition2dBehaviour
            .Instance.Recognition2d!.CountTargetMatchInformations()
            .ShouldBeGreaterThan(0, "the frame must have been tried");
    }

    [Fact]
    public void ACardsArtWithoutItsFrameIsNotTheCard()
    {
        var artAlone = Print(0, 1);
        using var cover = new SKPaint { Color = SKColors.DarkSlateBlue };
        artAlone.Draw(canvas =>
        {
            // Difference takes the rectangle out of the drawable area, so the paint covers all but
            // x 85 to 545 and y 150 to 510. The art stays visible and the frame around it is gone.
            canvas.ClipRect(SKRect.Create(85, 150, 460, 360), SKClipOperation.Difference);
            canvas.DrawPaint(cover);
        });
        using var rig = new ScanRig(Table(new TableCard(artAlone, Lying(0, 1).PoseAt)), Sets);
        var found = 0;
        Recognition2dBehaviour.Instance.OnActiveInstance += (_, _, _) => found++;
        rig.Step();
        found.ShouldBe(0);
    }

    /// <summary>
    /// The check runs after each frame, so that a track which slips and recovers later still fails.
    /// </summary>
    [Fact]
    public void FollowsACardThroughFastMotionAndAJerk()
    {
        var card = new TableCard(
            Print(0, 7),
            seconds =>
            {
                var t = (float)seconds;
                // After 0.4 seconds the card jumps 14 mm sideways between two frames, on top of
                // its steady motion. At 0.5 seconds it is at x = 0.03 and z = 0.27, rolled by 35
                // and tilted by 22.5 degrees.
                var jerk = t > 0.4f ? 0.014f : 0;
                return PlanePose.At(new Vector3(-0.06f + 0.18f * t, jerk, 0.3f - 0.06f * t), roll: 70 * t, tilt: 45 * t);
            }
        );
        using var rig = new ScanRig(Table(card), Sets);
        // Lets the search find the card first; from here on the loop expects exactly one track
        // after each step.
        rig.Step();
        for (var frame = 0; frame < 20; frame++)
        {
            rig.Step();
            var sighting = rig.Tracked.ShouldHaveSingleItem();
            // A card that is lost and found again gets a new id, so an unchanged 1 proves that the
            // track was never broken.
            sighting.Id.ShouldBe((TrackingId)1);
            // The true outline is taken at the time of the current frame, so a result that lags
            // behind the motion counts as an error too.
            sighting.CornerErrors(card.OutlineAt(rig.FrameTime, Intrinsics)!.Value).Max().ShouldBeLessThan(2);
        }
    }

    [Fact]
    public void OfTwoTracksThatEndOnOneCardTheOlderStays()
    {
        using var rig = new ScanRig(Table(Lying(0, 1)), Sets);
        rig.Step(3);
        var (older, target, homography) = rig.Tracked.ShouldHaveSingleItem();

        // Far enough to count as another copy, and near enough for the tracker to find this one.
        var beside = homography * Homography.Translation(new Vector2(230, 230));
        // The tracker must accept the second instance, or there would be no two tracks to merge
        // and the test would pass without testing anything.
        Tracking2dBehaviour.Instance.AddActiveTarget(target, rig.Camera.CurrentFrameId, beside).ShouldNotBe(TrackingId.None);
        rig.Step();
        // Comparing the id matters here: keeping the newer track would also leave a single item,
        // but would change the identity of a card that never left.
        rig.Tracked.ShouldHaveSingleItem().Id.ShouldBe(older);
    }

    [Fact]
    public void ACardThatIsSwappedInPlaceIsLostAndTheNewOneGetsANewId()
    {
        var table = Table(Lying(0, 1));
        using var rig = new ScanRig(table, Sets);
        // Four steps are enough to find the first card and read its tag, which the final list
        // relies on.
        rig.Step(4);
        table.Scene = new TableScene(Lying(3, 2));
        rig.Step();
        // One frame with the other card must be enough to drop the track, before the search has
        // brought in the new one.
        rig.Tracked.ShouldBeEmpty();
        rig.Step(6);

        // Ids go on from 1 to 2 rather than being reused, so each read can be assigned to the card
        // that was there at the time.
        rig.Tags.ShouldBe([new((TrackingId)1, NameOf(0), 1), new((TrackingId)2, NameOf(3), 2)]);
    }

    /// <summary>
    /// Each case first spoils the dots in one way and expects a track, no tag and the matching
    /// reason; then it shows a clean card and expects the tag. The obstacle texts double as the
    /// keys of the two switches, so a changed text silently falls through to the default arms.
    /// </summary>
    [Theory]
    [InlineData("a thumb covers dots", MarkObstacle.Covered)]
    [InlineData("only the second check is wrong", MarkObstacle.Covered)]
    [InlineData("dots are out of view", MarkObstacle.OutOfView)]
    [InlineData("it is far away", MarkObstacle.TooFar)]
    [InlineData("it has none", MarkObstacle.NoDots)]
    [InlineData("it is dark", MarkObstacle.TooDark)]
    [InlineData("it is blurred", MarkObstacle.Blurred)]
    public void ACardWithUnreadableDotsIsTrackedButGivesNoTag(string obstacle, MarkObstacle reported)
    {
        const ulong Tag = 0x123456789ABC;
        // Picks the card and its pose. Darkness and blur leave the card itself as it is, since
        // they come from the lens below; the default arm serves the case of the wrong second
        // check.
        var table = Table(
            obstacle switch
            {
                "it is far away" => new TableCard(Print(0, Tag), _ => PlanePose.At(new Vector3(0, 0, 0.6f))),
                "it is dark" or "it is blurred" => Lying(0, Tag),
                "a thumb covers dots" => new TableCard(Print(0, Tag), Lying(0, Tag).PoseAt) { FingersAt = static _ => [Finger.OnCorner] },
                "dots are out of view" => Lying(0, Tag, y: 0.055f),
                "it has none" => new TableCard(PrintedCard.Render(Faces[0], tag: null), Lying(0, Tag).PoseAt),
                _ => new TableCard(WithBlankLastByte(Print(0, Tag)), Lying(0, Tag).PoseAt),
            }
        );
        var lens = obstacle switch
        {
            "it is far away" => new Lens(BlurPixels: 2.5f),
            "it is dark" => new Lens(Exposure: 0.1f, Noise: 16),
            "it is blurred" => new Lens(BlurPixels: 4),
            _ => new Lens(),
        };
        // Only the lens is replaced; the card chosen above stays in the scene. This has to come
        // before the rig takes its first frame.
        table.Scene = table.Scene with { Lens = lens };
        using var rig = new ScanRig(table, Sets);
        var obstacles = new List<MarkObstacle>();
        // The event does not carry the reason, so it is fetched from the reader while the handler
        // runs, before a later attempt can replace it.
        MarkReader2dBehaviour.Instance.OnVexilTagFailedRead += (_, _) => obstacles.Add(MarkReader2dBehaviour.Instance.LatestObstacle);
        rig.Step(6);
        // The card must be tracked, so that the missing tag is due to the dots and not to a card
        // that was never found.
        rig.Tracked.ShouldHaveSingleItem();
        rig.Tags.ShouldBeEmpty();
        // Other reasons may turn up during the six steps as well; the expected one has to be among
        // them.
        obstacles.ShouldContain(reported);

        // The same tag, now readable, with the default lens: earlier failures must not keep it
        // from being read, once, within ten steps.
        table.Scene = new TableScene(Lying(0, Tag));
        rig.Step(10);
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(Tag);

        // The dots of byte 7 are the last eight, in the upper part of the left border.
        static RgbaImage WithBlankLastByte(RgbaImage card)
        {
            using var paper = new SKPaint { Color = SKColors.White };
            // Paints x 0 to 50 and y 60 to 380 white. This changes the image that was passed in
            // and returns that same one.
            card.Draw(canvas => canvas.DrawRect(0, 60, 50, 320, paper));
            return card;
        }
    }

    /// <summary>
    /// The counterpart of the unreadable cases: each obstacle here is mild enough that the tag must
    /// still be read, exactly once, within 16 steps.
    /// </summary>
    [Theory]
    [InlineData("it is bent")]
    [InlineData("one side is five times as bright")]
    [InlineData("a shadow ends on it")]
    [InlineData("a thumb moves along its edge")]
    [InlineData("it is out of focus")]
    public void ATagIsReadAlthough(string obstacle)
    {
        const ulong Tag = 0x123456789ABC;
        // The thumb is at 18 until 0.3 seconds and at 45 from then on, so it covers different dots
        // early and late, and no dot has to stay hidden throughout.
        var card = new TableCard(Print(0, Tag), Lying(0, Tag).PoseAt)
        {
            Bow = obstacle == "it is bent" ? new Bow(Millimetres: 4, Angle: 0) : null,
            FingersAt = seconds =>
                obstacle == "a thumb moves along its edge" ? [new Finger(new Vector2(seconds < 0.3 ? 18 : 45, 85), Vector2.UnitY)] : [],
        };
        // The shade is given in image coordinates, so the card has to be projected before it can
        // be laid across it.
        var outline = card.OutlineAt(0, Intrinsics)!.Value;
        // A darkest value of 0.2 makes the lit corner 1 / 0.2 = 5 times as bright as the dark one.
        // The shadow that ends on the card goes from light to dark within a single pixel along
        // each axis, which makes it a hard edge through the centre.
        Shade? shade = obstacle switch
        {
            "one side is five times as bright" => new Shade(outline.TopLeft, outline.BottomRight, Darkest: 0.2f),
            "a shadow ends on it" => new Shade(outline.Centre, outline.Centre + Vector2.One, Darkest: 0.7f),
            _ => null,
        };
        // A blur of 3.2 pixels must still be readable, whereas the test of unreadable dots uses 4
        // and expects it to be reported as blurred.
        var lens = new Lens(BlurPixels: obstacle == "it is out of focus" ? 3.2f : 0.8f);
        using var rig = new ScanRig(new TableSource(new TableScene(card) { ShadeAt = _ => shade, Lens = lens }), Sets);
        rig.Step(16);
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(Tag);
    }

    /// <summary>
    /// The first card is held so that its tag is not read, then a copy with another tag replaces it
    /// under the same track. What was gathered from the first card's dots must not spoil the copy's
    /// tag. A copy that lies free is allowed 5 frames, one with a moving thumb 70.
    /// </summary>
    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 70)]
    public void ACopyThatTakesTheCardsPlaceGivesItsOwnTag(bool isHeld, int maxFrames)
    {
        const ulong Copy = 0xCBA987654321;
        var table = Table(CreateHeld(0x123456789ABC));
        using var rig = new ScanRig(table, Sets);
        rig.Step(10);
        // Nothing may have been read yet: a track whose tag is already known treats another tag as
        // a new card, which is a different case.
        rig.Tags.ShouldBeEmpty();

        // Both look the same but for their dots, so the tracker does not notice.
        table.Scene = new TableScene(isHeld ? CreateHeld(Copy) : Lying(0, Copy));
        rig.Step(maxFrames);
        // The id is still 1, so the track outlived the exchange, and the only tag reported is that
        // of the copy.
        rig.Tags.ShouldBe([new((TrackingId)1, NameOf(0), Copy)]);

        // The thumb moves twice a second.
        static TableCard CreateHeld(ulong tag) =>
            new(Print(0, tag), Lying(0, tag).PoseAt)
            {
                FingersAt = static seconds => [new Finger(new Vector2(seconds % 1 < 0.5 ? 18 : 45, 85), Vector2.UnitY)],
            };
    }

    /// <summary>
    /// Here the first tag has been read before the exchange. The picture alone gives the tracker no
    /// reason to let go, yet the new dots must end the old identity, so the copy is reported under
    /// id 2.
    /// </summary>
    [Fact]
    public void ACopyDealtOntoACardThatWasReadCountsAsANewCard()
    {
        var table = Table(Lying(0, 0x123456789ABC));
        using var rig = new ScanRig(table, Sets);
        rig.Step(25);
        table.Scene = new TableScene(Lying(0, 0xCBA987654321));
        rig.Step(20);

        rig.Tags.ShouldBe([new((TrackingId)1, NameOf(0), 0x123456789ABC), new((TrackingId)2, NameOf(0), 0xCBA987654321)]);
    }

    /// <summary>
    /// With the tracker off, a tag has to be confirmed by separate searches. The sixth step is
    /// still too early and the seventh completes it; without a track the read carries no id.
    /// </summary>
    [Fact]
    public void RecognitionAloneReadsATagOnceSeveralSearchesAgree()
    {
        using var rig = new ScanRig(Table(Lying(2, 99)), Sets);
        Tracking2dBehaviour.Instance.IsEnabled = false;
        rig.Step(6);
        rig.Tags.ShouldBeEmpty();
        rig.Step();
        rig.Tags.ShouldBe([new(TrackingId.None, NameOf(2), 99)]);
    }

    [Fact]
    public void AConflictingReadRestartsTheCount()
    {
        TableScene[] scenes = [new(Lying(2, 98)), new(Lying(2, 99))];
        var table = Table();
        using var rig = new ScanRig(table, Sets);
        // The tag alternates between 98 and 99 with each frame, so two frames in a row never
        // agree. Each tag is shown four times, which would be enough for a reader that merely
        // added up its reads.
        for (var frame = 0; frame < 8; frame++)
        {
            table.Scene = scenes[frame % 2];
            rig.Step();
        }
        rig.Tags.ShouldBeEmpty();

        // The loop ended on 99 (7 % 2 = 1) and that scene stays, so together with these two steps
        // it has been shown three times in a row.
        rig.Step(2);
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(99UL);
    }

    [Fact]
    public void TheTrackerRollsAnOldHomographyForwardAndDeclinesDuplicatesAndOneTooMany()
    {
        var moving = new TableCard(Print(0, 1), seconds => PlanePose.At(new Vector3(-0.1f + 0.2f * (float)seconds, 0, 0.3f)));
        using var rig = new ScanRig(Table(moving), Sets);
        // No search finds anything, so that only this test adds instances.
        Recognition2dBehaviour.Instance.maxInstancesPerAnalysedFrame = 0;
        var tracking = Tracking2dBehaviour.Instance;
        // The limit is two so that the last call below can hit it.
        tracking.maxConcurrentInstances = 2;
        rig.Step();
        // Keeps the frame's id together with the homography that was true at its time; ten frames
        // later the pair is out of date, just like the result of a slow search.
        var oldFrame = rig.Camera.CurrentFrameId;
        var oldHomography = moving.HomographyAt(rig.FrameTime, Intrinsics)!.Value;
        var target = Target2dBehaviour.Instance.TargetManager!.GetTarget(target => target.Name == NameOf(0))!;
        rig.Step(10);

        tracking.AddActiveTarget(target, oldFrame, oldHomography).ShouldNotBe(TrackingId.None);
        rig.Step();
        // The card has moved on since the old frame, so the outline fits only if the tracker
        // carried the old homography through the frames between.
        rig.Tracked.ShouldHaveSingleItem().CornerErrors(moving.OutlineAt(rig.FrameTime, Intrinsics)!.Value).Max().ShouldBeLessThan(2);

        // One of two places is taken, so only the likeness to the running track can be the reason
        // to decline.
        tracking.AddActiveTarget(target, oldFrame, oldHomography).ShouldBe(TrackingId.None);
        // Moved by 400 pixels it counts as another copy and takes the second place.
        tracking
            .AddActiveTarget(target, oldFrame, Homography.Translation(new Vector2(400, 0)) * oldHomography)
            .ShouldNotBe(TrackingId.None);
        // At 800 pixels it lies far from both earlier ones, which leaves the limit of two as the
        // reason to decline.
        tracking.AddActiveTarget(target, oldFrame, Homography.Translation(new Vector2(800, 0)) * oldHomography).ShouldBe(TrackingId.None);
    }

    [Fact]
    public void ATargetWithoutItsSmallPictureIsStillTracked()
    {
        var targets = CreateTargets(count: 1);
        // Emptied before the set is built, so the engine never gets the small picture.
        targets[0].LowResImageData = [];
        using var rig = new ScanRig(Table(Lying(0, 42)), [CreateSet("bare", targets)]);
        rig.Step(5);
        rig.Tracked.ShouldHaveSingleItem();
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(42UL);
    }

    [Fact]
    public void ResultsStayFixedWhileTheyAreLocked()
    {
        using var rig = new ScanRig(Table(Lying(0, 1)), Sets);
        rig.Step(3);
        var module = Recognition2dBehaviour.Instance.Recognition2d!;
        var firstFrame = module.GetResultsFrameId();
        // The lock is taken before the new frame is handed in, so the module has to finish that
        // frame while its results are held.
        module.LockResults();
        var black = new byte[64 * 64];
        var engine = VexilVBehaviour.Instance.VexilV!;
        var next = engine.ProvideInputFrame(FrameFormat.YUV, black, 64, 64, VexilCam.ImageOrigin.TOP_LEFT, false, 1, 1, 1, 5000, default);
        // Lets recognition go on with the new frame without a tracker having run on it.
        module.NotifyTracking2dFinished();

        module.GetResultsFrameId().ShouldBe(firstFrame);
        module.UnlockResults();
        // The result of the black frame was not dropped: it shows up as soon as the lock is gone.
        module.GetResultsFrameId().ShouldBe(next);
    }

    /// <summary>
    /// The vision object is switched off and started again in the same world. The second run must
    /// read the card anew under another id, as the tags of the first run stay in the list.
    /// </summary>
    [Fact]
    public void WorksOnThreadsAndAgainAfterTheVisionObjectWasSwitchedOffAndOn()
    {
        using var rig = new ScanRig(Table(Lying(3, 77)), Sets, inRealTime: true);
        StepUntilTags(1);
        rig.Vision.IsActive = false;
        rig.Tracked.ShouldBeEmpty();
        rig.Start(Sets);
        StepUntilTags(2);

        rig.Tags.ShouldAllBe(read => read.Tag == 77);
        rig.Tags[1].Id.ShouldNotBe(rig.Tags[0].Id);
        rig.Errors.ShouldBeEmpty();

        void StepUntilTags(int count)
        {
            var clock = rig.World.Clock;
            // With real threads the number of steps is not fixed, so this polls until the tags are
            // there or the clock has moved on by 180. The check after the loop turns a timeout
            // into a failure.
            for (var end = clock.RealTime + 180; rig.Tags.Count < count && clock.RealTime < end; clock.Sleep(0.01))
                rig.World.Step(0.01);
            rig.Tags.Count.ShouldBe(count);
        }
    }

    [Fact]
    public void AHandlerThatThrowsOrSwitchesVisionOffStopsNothingElse()
    {
        using var rig = new ScanRig(Table(Lying(0, 1)), Sets);
        var shownFrames = 0;
        rig.Camera.OnCameraPreviewUpdated += () => shownFrames++;
        Recognition2dBehaviour.Instance.OnFrameAnalysed += Throw;
        rig.Step(4);
        shownFrames.ShouldBe(4);
        // One error for each of the two frames analysed in four steps: the exception is logged
        // each time, and the preview still updates on all four.
        rig.Errors.Count.ShouldBe(2);

        rig.Errors.Clear();
        Recognition2dBehaviour.Instance.OnFrameAnalysed -= Throw;
        // Switches vision off from within one of its own events. The steps that follow must
        // neither read again nor log an error.
        MarkReader2dBehaviour.Instance.OnVexilTagRead += (_, _, _) => rig.Vision.IsActive = false;
        rig.Step(8);
        rig.Tags.ShouldHaveSingleItem();
        rig.Errors.ShouldBeEmpty();

        static void Throw(FrameId frame, int count) => throw new InvalidOperationException();
    }

    [Fact]
    public void ContentIsPlacedAtTheCardsTruePoseAndGoesWithIt()
    {
        var card = Lying(1, 1, x: 0.04f, roll: 25, y: 0.02f);
        var table = Table(card);
        using var rig = new ScanRig(table, Sets);
        // The single variant moves this object itself and shows or hides its child; the multi
        // variant below makes one copy of its template for each card in view.
        var single = rig.World.Add(
            new SceneObject { Components = [new Tracking2dTargetSingle { targetName = NameOf(1) }], Children = [new("Shown")] }
        );
        var template = new Template("Copy", () => new SceneObject());
        var multi = rig.World.Add(
            new SceneObject { Components = [new Tracking2dTargetMulti { targetName = NameOf(1), trackedObjectTemplate = template }] }
        );
        rig.Step(3);

        // In-game units are centimetres, and the scene's y points up.
        var pose = card.PoseAt(0)!.Value;
        var flipY = new Vector3(1, -1, 1);
        foreach (var placement in new[] { single.Placement, multi.Children.ShouldHaveSingleItem().Placement })
        {
            // Metres become centimetres and y changes sign: a centre at (0.04, 0.02, z) belongs at
            // (4, -2, 100z). The tolerance of 0.1 is one millimetre.
            Vector3.Distance(placement.Position, pose.Centre * 100 * flipY).ShouldBeLessThan(0.1f);
            Vector3
                .Distance(placement.DirectionToWorld(Vector3.UnitY), Vector3.Transform(Vector3.UnitY, pose.Rotation) * flipY)
                .ShouldBeLessThan(0.02f);
            // The content's -Z is compared with the card's +Z, since the two point in opposite
            // directions along the same normal.
            Vector3
                .Distance(placement.DirectionToWorld(-Vector3.UnitZ), Vector3.Transform(Vector3.UnitZ, pose.Rotation) * flipY)
                .ShouldBeLessThan(0.02f);
        }
        single.Children[0].IsActive.ShouldBeTrue();

        table.Scene = new TableScene();
        // A single step without the card must hide the single object's child and remove the copy.
        rig.Step();
        single.Children[0].IsActive.ShouldBeFalse();
        multi.Children.ShouldBeEmpty();
    }
}
