/*
 * Runs the mapper on pictures rendered from a room whose camera path is known, and checks the
 * poses, surfaces and maps that come out. MappingRig plays a RoomSource frame by frame and
 * collects Poses and Errors. A map has its own origin, orientation and scale, so PathAlignment
 * first fits the found poses to the true path and then converts positions and directions into room
 * coordinates. The other tests cover when a map must not start, finding the place again, saving
 * and loading, and cards lying in the room.
 */
using SkiaSharp;

/// <summary>The mapper on rendered rooms, through the whole pipeline.</summary>
public class MappingTests
{
    private const float MaxErrorMetres = 0.01f;

    private static readonly RoomScene Room = RoomTours.AroundTable();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void FollowsTheCameraAndFindsFloorAndTable(bool usesThreads)
    {
        using var rig = new MappingRig(new RoomSource(Room), usesThreads);
        var surfaces = rig.Vision.Get<SurfaceTracker>()!;
        // Both trackers are told to mirror everything, since the counts and surfaces below are
        // read from the mirrors and not from the map.
        surfaces.surfaceSyncLevel = SurfaceSyncLevel.All;
        var points = rig.Vision.Get<MapPointTracker>()!;
        points.mapPointSyncLevel = MapPointSyncLevel.All;
        for (var i = 0; i < 60; i++)
        {
            rig.Step();
            // The mirrors read while the mapping thread writes. It must not fall behind on a busy machine, or the map would be smaller.
            SpinWait.SpinUntil(UpdateMirrors, TimeSpan.FromMinutes(1));
        }

        rig.Errors.ShouldBeEmpty();
        // Holds because the last UpdateMirrors copied the map after the mapping queue had run
        // empty.
        points.GetMapPointCount().ShouldBe(rig.Map.GetMapStatus().mapPointCount);
        rig.Poses.Count.ShouldBeGreaterThan(42);
        var path = new PathAlignment(rig.Poses, Room.PoseAt);
        path.ErrorShare.ShouldBeLessThan(0.005f);
        // The room's Y axis points down, so a level surface has a normal near -Y. The limit of
        // -0.995 allows a tilt of just under 6 degrees.
        var level = surfaces.GetSurfaces()!.Values.Where(surface => path.DirectionToRoom(surface.normal).Y < -0.995f);
        // Surface origins are in map units and need MapScale before they can be converted. Heights
        // are -Y, and after sorting exactly the floor at 0 and the table top must remain, each
        // within 3 cm.
        var heights = level.Select(surface => -path.ToRoom(surface.origin * rig.Mapping.MapScale).Y).Order();
        heights.ShouldBe([0, RoomScene.TableHeight], tolerance: 0.03f);

        bool UpdateMirrors()
        {
            // The queue is checked before the step. If it was empty, the step that follows mirrors
            // the finished map; checked afterwards, work that ended in between could be missed. A
            // step of 0 lets no time pass.
            var isIdle = rig.Mapping.Mapping3d!.GetTrackingStatus().mappingQueueSize == 0;
            rig.World.Step(0);
            return isIdle;
        }
    }

    [Fact]
    public void StartsInAFlatScene()
    {
        var wall = RoomTours.AlongWall();
        using var rig = new MappingRig(new RoomSource(wall));
        rig.Step(35);
        rig.Poses.Count.ShouldBeGreaterThan(20);
        new PathAlignment(rig.Poses, wall.PoseAt).ErrorShare.ShouldBeLessThan(0.01f);
    }

    /// <summary>
    /// In a flat scene two different camera motions can explain the same picture shifts. A wrong
    /// choice would bend the found path, and its error would exceed the limit of 2 percent.
    /// </summary>
    [Fact]
    public void TheSwayOfAHandDecidesBetweenTwoMotionsThatExplainAFlatScene()
    {
        var wall = RoomTours.CreateRandom(seed: 2);
        using var rig = new MappingRig(new RoomSource(wall));
        rig.Step(45);
        rig.Poses.Count.ShouldBeGreaterThan(15);
        new PathAlignment(rig.Poses, wall.PoseAt).ErrorShare.ShouldBeLessThan(0.02f);
    }

    [Fact]
    public void AMapThatIsSavedAsSoonAsItStartsHasAllItsFeatures()
    {
        using var rig = new MappingRig(new RoomSource(Room), usesThreads: true);
        // Stops at the first frame on which the map exists, so that the save comes as early as it
        // can while the mapping thread may still be busy. The 60 steps bound the wait.
        for (var i = 0; i < 60 && !rig.Map.IsInitialised(); i++)
            rig.Step();

        rig.Map.Load(rig.Map.Save());

        // The map has been replaced by its own saved bytes, so features found here must have been
        // in the save.
        Map.GetKeyFrameFeatures((KeyFrameId)2, out _, out _, out _).ShouldNotBeEmpty();
    }

    [Fact]
    public void DoesNotGuessBetweenTwoMotionsThatExplainAFlatScene()
    {
        // Rising almost straight from the floor looks the same as rising straight from a slope.
        var start = CameraPose.LookingAt(new Vector3(0, -0.9f, -1.9f), new Vector3(0, 0, -1.4f));
        var scene = Room with
        {
            PoseAt = seconds => start with { Position = start.Position + new Vector3(0.07f, -0.33f, 0) * (float)seconds },
        };
        using var rig = new MappingRig(new RoomSource(scene));
        rig.Step(14);
        // There is plenty of parallax, so the missing map is due to the ambiguity and not to too
        // little motion.
        rig.Mapping.Mapping3d!.GetTrackingStatus().flowPointAverageParallax.ShouldBeGreaterThan(20);
        rig.Map.IsInitialised().ShouldBeFalse();
    }

    [Theory]
    [InlineData("turning on the spot")]
    [InlineData("blank wall")]
    public void MakesNoMapWithoutParallax(string situation)
    {
        var start = Room.PoseAt(0)!.Value;
        // Each case removes parallax in its own way. The plain wall is filmed along the usual path
        // but offers nothing except noise to follow, whereas the turning camera sees the furnished
        // room from a fixed position.
        var scene =
            situation == "blank wall"
                ? Room with
                {
                    Panels = [PlainWall()],
                    Lens = new Lens(Noise: 5),
                }
                : Room with
                {
                    PoseAt = seconds =>
                        start with
                        {
                            Rotation = start.Rotation * Quaternion.FromEuler(new Vector3(5, 20, 8) * (float)seconds),
                        },
                };
        using var rig = new MappingRig(new RoomSource(scene));
        rig.Step(50);
        rig.Errors.ShouldBeEmpty();
        rig.Map.IsInitialised().ShouldBeFalse();
        rig.Poses.ShouldBeEmpty();
    }

    [Fact]
    public void FindsItsPlaceAfterTheLensWasCovered()
    {
        // It comes back nearer, lower and rolled.
        var elsewhere = CameraPose.LookingAt(new Vector3(-0.55f, -1.45f, -1.05f), RoomScene.TableCentre);
        elsewhere = elsewhere with { Rotation = elsewhere.Rotation * Quaternion.About(Vector3.UnitZ, 25) };
        // The limits lie between frame times, so rounding cannot move a frame across them. At 30
        // frames a second, 45 / 30 = 1.5 s is the first covered frame and 75 / 30 = 2.5 s the
        // first clear one.
        var scene = Room with
        {
            PoseAt = seconds =>
                seconds < 1.49 ? Room.PoseAt(seconds)
                : seconds < 2.49 ? null
                : elsewhere,
        };
        using var rig = new MappingRig(new RoomSource(scene));
        rig.Mapping.nativeConfiguration = new() { bools = [new("visualiseRelocalisation", true)] };
        rig.Step(75);
        // The alignment is made from the poses found before the lens was covered. The later pose
        // is thus measured against the old map and cannot improve its own fit.
        var path = new PathAlignment(rig.Poses, Room.PoseAt);
        rig.Poses[^1].Seconds.ShouldBeLessThan(1.49);

        rig.Step(3);

        rig.Errors.ShouldBeEmpty();
        Vector3.Distance(path.ToRoom(rig.Poses[^1].Position), elsewhere.Position).ShouldBeLessThan(MaxErrorMetres);
        ((int)rig.Mapping.Mapping3d!.GetTrackingStatus().lastSuccessfulRelocalisationFrameId).ShouldBeGreaterThanOrEqualTo(75);
        // Takes the newest attempt and its last entry, which the name check confirms to be the
        // best iteration.
        var best = RelocVisualiser.GetRoot(create: false)!.Children[^1].Children[^1];
        best.Name.ShouldEndWith(" - Best Iteration");
        var found = best.GetInChildren<RelocCamera>()!.Placement;
        Vector3.Distance(found.Position, rig.Poses[^1].Position).ShouldBeLessThan(0.2f);
        // A quaternion and its negative are the same rotation, hence the absolute value. 0.999
        // corresponds to about 5 degrees.
        Math.Abs(Quaternion.Dot(found.Rotation, rig.Poses[^1].Rotation)).ShouldBeGreaterThan(0.999f);
        InitVisualiser.GetRoot(create: false).ShouldBeNull();
    }

    [Fact]
    public void FindsItsPlaceInASavedMapAfterARestart()
    {
        byte[] saved;
        MapStatus status;
        PathAlignment path;
        // The first rig is disposed before the second one is made. Only the bytes, the status and
        // the alignment outlive it.
        using (var first = new MappingRig(new RoomSource(Room)))
        {
            first.Step(50);
            saved = first.Map.Save();
            status = first.Map.GetMapStatus();
            path = new PathAlignment(first.Poses, Room.PoseAt);
        }

        // Starts one second further along the path, so the first picture differs from the one with
        // which the saved map began.
        var later = Room with { PoseAt = static seconds => Room.PoseAt(seconds + 1) };
        using var rig = new MappingRig(new RoomSource(later));
        rig.Map.Load(saved);
        rig.Map.GetMapStatus().ShouldBe(status);
        // Loading and saving again must give the same bytes, so nothing is lost or reordered on
        // the way.
        rig.Map.Save().SequenceEqual(saved).ShouldBeTrue();
        rig.Step(35);

        rig.Errors.ShouldBeEmpty();
        // One pose for each of the 35 steps means that the place was found on the very first
        // frame.
        rig.Poses.Count.ShouldBe(35);
        // The alignment of the first run is reused on purpose: the loaded map has to keep its old
        // coordinates, and a new alignment would hide a shift.
        rig.Poses.Max(pose => Vector3.Distance(path.ToRoom(pose.Position), later.PoseAt(pose.Seconds)!.Value.Position))
            .ShouldBeLessThan(MaxErrorMetres);
        rig.Map.GetMapStatus().keyFrameCount.ShouldBeGreaterThan(status.keyFrameCount);
    }

    /// <summary>OpenCV throws when it should fit a pose to such matches.</summary>
    [Fact]
    public void StaysLostWhileAllMapPointsLookLikeOneCorner()
    {
        var map = MapFile.Read(ExampleMap.Bytes);
        // Overwrites all descriptors of a key frame with its first one, so that matching can no
        // longer tell its points apart.
        foreach (var keyFrame in map.KeyFrames.Values)
            Array.Fill(keyFrame.Features.Descriptors, keyFrame.Features.Descriptors[0]);
        using var rig = ExampleMap.Open(out _);
        rig.Map.Load(MapFile.Write(map));
        rig.Step(3);

        rig.Errors.ShouldBeEmpty();
        rig.Poses.ShouldBeEmpty();
    }

    [Fact]
    public void StartsANewIslandInAnotherRoom()
    {
        // The loaded map shows a different room, so the camera cannot find its place in it and has
        // to begin anew.
        using var rig = new MappingRig(new RoomSource(Room with { Panels = RoomScene.Furnish(seed: 7)[..5] }));
        rig.Map.Load(ExampleMap.Bytes);
        rig.Mapping.nativeConfiguration = new()
        {
            ints = [new("lostFramesBeforeNewIsland", 3)],
            bools = [new("visualiseInitialisation", true)],
        };
        var keyFrames = rig.Vision.Get<KeyFrameTracker>()!;
        keyFrames.keyFrameSyncLevel = KeyFrameSyncLevel.All;
        rig.Step(30);

        rig.Errors.ShouldBeEmpty();
        rig.Poses.ShouldNotBeEmpty();
        rig.Mapping.Mapping3d!.GetTrackingStatus().lastSuccessfulRelocalisationFrameId.ShouldBe(FrameId.NoFrame);
        // Island 1 comes from the loaded map and island 2 is the new one. Both must be present, so
        // starting anew does not discard the old key frames.
        keyFrames.GetKeyFrames()!.Values.Select(keyFrame => (int)keyFrame.islandId).Distinct().Order().ShouldBe([1, 2]);
        InitVisualiser
            .GetRoot(create: false)!
            .GetAllInChildren<InitTriangulation>()
            .ShouldContain(point => point.state == FlowPointState.InInitPlane);
    }

    [Fact]
    public void PlacesACardThatLiesOnTheTable()
    {
        var centre = RoomScene.TableCentre + new Vector3(-0.1f, 0, -0.02f);
        var card = RoomPanel.Lying(Shrink(TestCards.Print(card: 1, tag: 5)), centre, PrintedCard.Size / 1000, degrees: 30);
        // The camera moves at 0.14 m/s from 0.1 m on one side of the card to 0.11 m on the other
        // in the 45 frames, looking at its centre from 0.4 m above. This gives the mapper parallax
        // while the card stays in view.
        var scene = new RoomScene(
            [.. Room.Panels, card],
            seconds => CameraPose.LookingAt(centre + new Vector3(0.14f * (float)seconds - 0.1f, -0.4f, -0.14f), centre)
        );
        using var rig = new MappingRig(new RoomSource(scene), format: PresetCaptureFormatType.MEDIUM_30FPS);
        Target2dBehaviour.Instance.LoadTargets(TestCards.Sets);
        var placed = new List<(string Name, Vector3 Position, Quaternion Orientation)>();
        rig.Mapping.OnTarget2dMapped += (target, position, orientation) => placed.Add((target.Name, position, orientation));
        // Targets are loaded and the handler is attached before recognition is linked, so the
        // first placement is already recorded.
        rig.Mapping.LinkRecognition2d();
        rig.Step(45);

        rig.Errors.ShouldBeEmpty();
        var path = new PathAlignment(rig.Poses, scene.PoseAt);
        var (name, position, orientation) = placed[^1];
        name.ShouldBe(TestCards.NameOf(1));
        Vector3.Distance(path.ToRoom(position), centre).ShouldBeLessThan(0.03f);
        // The card's own Y axis must point up out of the table, which is -Y in the room, and its Z
        // axis towards the lower edge of the print.
        path.DirectionToRoom(Vector3.Transform(Vector3.UnitY, orientation)).Y.ShouldBeLessThan(-0.99f);
        Vector3.Dot(path.DirectionToRoom(Vector3.Transform(Vector3.UnitZ, orientation)), card.Down.Normalised()).ShouldBeGreaterThan(0.99f);
    }

    private static RoomPanel PlainWall()
    {
        var picture = new RgbaImage(2, 2);
        picture.Draw(static canvas => canvas.Clear(SKColors.LightGray));
        // The wall reaches 20 m to each side of the origin, so its edges, which could be tracked,
        // stay out of view.
        return new RoomPanel(picture.ToSkia(), new Vector3(-20, -20, 0.5f), Vector3.UnitX * 40, Vector3.UnitY * 40);
    }

    // The room's renderer has no mipmaps.
    private static SKImage Shrink(RgbaImage picture)
    {
        var small = new RgbaImage(picture.Width / 2, picture.Height / 2);
        var area = SKRect.Create(small.Width, small.Height);
        small.Draw(canvas => canvas.DrawImage(picture.ToSkia(), area, new SKSamplingOptions(SKFilterMode.Linear)));
        return small.ToSkia();
    }
}
