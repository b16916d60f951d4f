/// <summary>
/// Runs mapping on an example map and checks the scene objects that the key frame, map point,
/// surface and flow trackers build from it. Each test sets a tracker's fields, advances the rig
/// with Step, then looks up roots by name and compares their children with what the map or the
/// tracker reports. Loading the empty map makes content vanish, and loading the example bytes
/// brings it back. xUnit constructs the class anew for each test case, so rigs are never shared,
/// and Dispose fails a test whose rig has gathered errors.
/// </summary>
public sealed class MirrorTests : IDisposable
{
    private readonly byte[] emptyMap = ExampleMap.CreateEmpty();
    private readonly MappingRig rig;
    private readonly RoomSource source;

    public MirrorTests() => rig = ExampleMap.Open(out source);

    public void Dispose()
    {
        // The errors are read after disposal, so one that is recorded during shutdown fails the
        // test too.
        rig.Dispose();
        rig.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void KeyFramesAreMirroredInOrderWithinTheBudget()
    {
        var mirror = rig.Vision.Get<KeyFrameTracker>()!;
        mirror.keyFrameSyncLevel = KeyFrameSyncLevel.All;
        mirror.visualiseKeyFrames = true;
        // With no time to spend, the step makes the root but mirrors no key frame, hence the count
        // of 0 in its name.
        mirror.maxSyncTimeMillis = 0;
        rig.Step();
        // The lookup succeeds on the name without its count, so the full name is needed only where
        // the count itself is checked.
        rig.FindRoot("KeyFrames")!.Name.ShouldBe("KeyFrames (0)");

        mirror.maxSyncTimeMillis = 10;
        rig.Step();
        var count = rig.Map.GetMapStatus().keyFrameCount;
        var root = rig.FindRoot($"KeyFrames ({count})")!;
        root.Children.Select(child => child.Name).ShouldBe(Enumerable.Range(1, count).Select(id => $"KeyFrame-{id}"));
        // Ids start at 1, so the child at index 2 is key frame 3. Scene positions are ten times
        // the map's.
        root.Children[2].Placement.Position.ShouldBe(mirror.GetKeyFrames()![(KeyFrameId)3].worldPosition * 10);
        root.Children[2].Get<MeshView>()!.Tint.ShouldBe(new Color(0, 0, 128 / 255f));

        rig.Map.Load(emptyMap);
        rig.Step();
        root.Children.ShouldBeEmpty();
        // An empty map leaves the root standing without children. Only the level None takes the
        // root away and turns the collection into null.
        mirror.keyFrameSyncLevel = KeyFrameSyncLevel.None;
        rig.Step();
        mirror.GetKeyFrames().ShouldBeNull();
        rig.FindRoot("KeyFrames").ShouldBeNull();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PointsFollowTheLevelAndTheTracker(bool pools)
    {
        var mirror = rig.Vision.Get<MapPointTracker>()!;
        mirror.visualiseMapPoints = true;
        mirror.poolMapPoints = pools;
        // The order covers growing from tracked points to all, switching the untracked off, and
        // shrinking again. The last switch removes the untracked points, which fills the pool that
        // is counted after the loop. Without pooling that root is not found, and comparing null
        // with 50 gives false, as expected.
        MapPointSyncLevel[] levels =
        [
            MapPointSyncLevel.TrackedPointsOnly,
            MapPointSyncLevel.All,
            MapPointSyncLevel.AllButDisableUntracked,
            MapPointSyncLevel.TrackedPointsOnly,
        ];
        foreach (var level in levels)
        {
            mirror.mapPointSyncLevel = level;
            rig.Step(2);
            var all = rig.Map.GetMapStatus().mapPointCount;
            var tracked = mirror.GetApproxTrackedMapPointCount();
            // Both groups need at least 50 points, or the counts below could not tell one level
            // from another.
            tracked.ShouldBeInRange(50, all - 50);
            var objects = rig.FindRoot("MapPoints")!.Children;
            // With 300 points of which 120 are tracked, All gives 300 objects, all active;
            // AllButDisableUntracked gives 300 with 120 active; TrackedPointsOnly gives 120, all
            // active.
            objects.Count.ShouldBe(level == MapPointSyncLevel.TrackedPointsOnly ? tracked : all);
            objects.Count(point => point.IsActive).ShouldBe(level == MapPointSyncLevel.All ? all : tracked);
            objects.Select(IdOf).ShouldBeInOrder();
            objects.ShouldAllBe(point =>
                point.Name == $"MapPoint-{(int)IdOf(point)}{(mirror.MapPointIsTracked(IdOf(point)) ? " (Tracked)" : "")}"
            );
            objects.Count(point => point.Get<MeshView>()!.Tint.B == 1).ShouldBe(tracked);
        }
        (rig.FindRoot("Pooled MapPoints")?.Children.Count > 50).ShouldBe(pools);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADeletedPointWhoseIdComesBackGetsAnObjectAgain(bool pools)
    {
        var mirror = rig.Vision.Get<MapPointTracker>()!;
        mirror.mapPointSyncLevel = MapPointSyncLevel.All;
        mirror.visualiseMapPoints = true;
        mirror.reconstructDescriptors = true;
        mirror.poolMapPoints = pools;
        rig.Step();
        rig.Map.Load(emptyMap);
        rig.Step();
        rig.FindRoot("MapPoints (0)").ShouldNotBeNull();

        // The same bytes bring back the ids that were just deleted, so an object left over from
        // the first load, pooled or not, must not stand in the way.
        rig.Map.Load(ExampleMap.Bytes);
        rig.Step();
        var objects = rig.FindRoot("MapPoints")!.Children;
        objects.Count(point => point.IsActive).ShouldBe(rig.Map.GetMapStatus().mapPointCount);
        // A blank texture would have one pixel value, so many distinct ones show that the
        // descriptor was really drawn again.
        objects[0].Get<MapPointBehaviour>()!.texture!.Pixels.ToArray().Distinct().Count().ShouldBeGreaterThan(20);
    }

    [Fact]
    public void SurfacesRaiseEventsAndTheirMeshesLieInTheirPlanes()
    {
        var mirror = rig.Vision.Get<SurfaceTracker>()!;
        var events = new List<string>();
        mirror.OnSurfaceCreated += _ => events.Add("created");
        mirror.OnSurfaceUpdated += _ => events.Add("updated");
        mirror.OnSurfaceDeleted += _ => events.Add("deleted");
        // The handlers are attached before the level is set, so the creations of the first step
        // are counted.
        mirror.surfaceSyncLevel = SurfaceSyncLevel.All;
        rig.Step();
        var count = mirror.GetSurfaceCount();
        count.ShouldBeGreaterThan(1);
        foreach (var marker in mirror.GetSurfaceBehaviours()!.Values)
        {
            var (_, origin, normal, _, _, hull) = marker.data;
            var front = marker.Object.Find("SurfaceFront")!.Get<MeshCollider>()!.Mesh!;
            front.Triangles[..3].ShouldBe([0, 2, 1]);
            // A positive Y for this product means that the order 0, 2, 1 makes the front face look
            // along the marker's local +Y.
            Vector3.Cross(front.Vertices[2], front.Vertices[1]).Y.ShouldBePositive();
            // Halfway from the local origin to a hull corner lies within the surface, not on its
            // edge. The hull is two-dimensional, and its Y runs along the marker's local Z.
            var inside = marker.Placement.PointToWorld(new Vector3(hull![0].X, 0, hull[0].Y) / 2);
            Vector3.Dot(inside - origin * 10, normal).ShouldBe(0, tolerance: 1e-3);
            // The ray starts 0.2 in front of the plane and runs against the normal. A hit at just
            // that distance shows that the collider lies in the plane too.
            rig.World.Get<Physics>().CastRay(new Ray(inside + normal * 0.2f, -normal), 1, layerMask: -1, out var hit).ShouldBeTrue();
            hit.Distance.ShouldBe(0.2f, tolerance: 1e-3);
        }

        // Loading the same map again finds the ids already known and so raises updates; the empty
        // map then raises the deletions. With two surfaces the list is created, created, updated,
        // updated, deleted, deleted.
        rig.Map.Load(ExampleMap.Bytes);
        rig.Step();
        rig.Map.Load(emptyMap);
        rig.Step();
        events.ShouldBe(new[] { "created", "updated", "deleted" }.SelectMany(name => Enumerable.Repeat(name, count)));
        rig.FindRoot("Surfaces (0)")!.Children.ShouldBeEmpty();
    }

    [Fact]
    public void PendingSurfacesAreReadInBlocksFromTheEnd()
    {
        var mirror = rig.Vision.Get<SurfaceTracker>()!;
        var created = new List<SurfaceId>();
        mirror.OnSurfaceCreated += created.Add;
        mirror.surfaceSyncBlockSize = 2;
        mirror.surfaceSyncLevel = SurfaceSyncLevel.All;
        rig.Step();

        created.Count.ShouldBeGreaterThan(2);
        // Blocks are taken from the highest ids down, but each block is read upwards. Ids 1 to 5
        // in blocks of 2 arrive as 4, 5, 2, 3, 1.
        created.ShouldBe(created.OrderDescending().Chunk(2).SelectMany(block => block.Order()));
    }

    [Fact]
    public void FlowConnectorsEndWhereTheCameraSeesTheirPoints()
    {
        var flow = rig.Vision.Get<FlowTracker>()!;
        flow.flowSyncLevel = FlowSyncLevel.CurrentAndOldest;
        flow.visualiseFlow = true;
        rig.Step(8);

        var frames = rig.FindRoot("FlowFrames")!.Children;
        // Past frames run from the oldest, in red, to the newest, in yellow; the current frame
        // comes last, which is why yellow is at ^2.
        frames[0].Get<MeshView>()!.Tint.ShouldBe(Color.Red);
        frames[^2].Get<MeshView>()!.Tint.ShouldBe(Color.Yellow);
        frames[^1].Name.ShouldBe("Current Flow Frame");
        var eye = frames[^1].Placement.Position;
        var history = rig.FindRoot("FlowPoint History")!.Children[0];
        var end = history.Find("Connector")!.Placement.PointToWorld(Vector3.UnitY);
        var point = rig.FindRoot("3D FlowPoints")!.Find(history.Name)!.Placement.Position;
        // Only the directions from the camera are compared, so the connector's end and the point
        // may lie at different depths. A distance of 0.003 between unit vectors is about 0.17
        // degrees.
        Vector3.Distance((end - eye).Normalised(), (point - eye).Normalised()).ShouldBeLessThan(0.003f);

        flow.flowSyncLevel = FlowSyncLevel.Current3dOnly;
        // A null pose leaves the 3D points without a place: their spheres stay in the scene but
        // are inactive, and the count in the root's name is 0.
        source.Scene = source.Scene with { PoseAt = static _ => null };
        rig.Step();
        rig.FindRoot("FlowPoint History").ShouldBeNull();
        rig.FindRoot("2D FlowPoints").ShouldBeNull();
        rig.FindRoot("FlowFrames")!.Children.ShouldBeEmpty();
        rig.FindRoot("3D FlowPoints (0)")!.Children.ShouldAllBe(sphere => !sphere.IsActive);
    }

    [Fact]
    public void AMirrorFollowsAModuleThatWasRestarted()
    {
        var mirror = rig.Vision.Get<KeyFrameTracker>()!;
        mirror.keyFrameSyncLevel = KeyFrameSyncLevel.All;
        rig.Step();
        rig.Mapping.IsEnabled = false;
        rig.Mapping.IsEnabled = true;
        rig.Step();
        // The restarted module begins with an empty map. A mirror that still held the old module's
        // key frames would show them here.
        mirror.GetKeyFrameCount().ShouldBe(0);
        rig.Map.Load(ExampleMap.Bytes);
        rig.Step();
        mirror.GetKeyFrameCount().ShouldBeGreaterThan(5);
    }

    /// <summary>
    /// Reads the id from the mirrored data and not from the object's name, so that the check on
    /// names compares two separate things.
    /// </summary>
    private static MapPointId IdOf(SceneObject point) => point.Get<MapPointBehaviour>()!.data.id;
}
