using Tarvel.Vision;

namespace Gallery;

/// <summary>
/// The mapper's mirrors in 3D. It opens with a saved map. "Locate" has a rendered camera find its place in that map, and "Map
/// anew" starts from nothing.
/// </summary>
internal sealed class MapViewer : Component, IDrag, IScroll
{
    private const string Legend =
        "Blue boxes: key frames. Green squares: points. Red to green boxes: recent frames. Balls: followed corners, with lines for their flow.";

    private const int PreviewLayer = 9;
    private const double FramesPerSecond = 30;
    private const float DegreesPerPixel = 0.3f;

    /// <summary>The mirrors' objects have fixed sizes. In a smaller map they are easier to see.</summary>
    private const float MapScale = 4;

    private static readonly Vector3 Pivot = new Vector3(0, -0.05f, 1) * MapScale;

    private readonly RoomScene room = RoomTours.AroundTable();
    private readonly CameraBehaviour camera = new()
    {
        InitializeCameraImmediately = false,
        cameraCaptureFormat = PresetCaptureFormatType.SMALL_30FPS,
        engineCamera = new Camera { Layers = 1 << PreviewLayer, Order = -1 },
        output = new RawImage(),
    };
    private readonly Camera orbit = new()
    {
        Layers = ~(1u << PreviewLayer),
        Background = Palette.PanelLight,
        FieldOfView = 40,
    };
    private readonly Label status = new();
    private readonly Toggle points = new() { IsOn = true };
    private readonly Toggle patches = new();
    private readonly Toggle keyFrames = new() { IsOn = true };
    private readonly Toggle surfaces = new() { IsOn = true };
    private readonly Toggle flow = new() { IsOn = true };
    private readonly Toggle cover = new();
    private SceneObject vision = null!;
    private volatile bool isCovered;
    private volatile int filmFrame;
    private float yaw = -62;
    private float pitch = 14;
    private float distance = 12;

    private Mapping3d Mapping => vision.Get<Mapping3dBehaviour>()!.Mapping3d!;

    public SceneObject Build()
    {
        cover.OnChange = isOn => isCovered = isOn;
        // The look of a point changes only with the point, so all of them are mirrored again.
        patches.OnChange = _ => vision.Get<MapPointTracker>()!.mapPointSyncLevel = MapPointSyncLevel.None;
        (string Text, Toggle Toggle)[] checks =
        [
            ("Points", points),
            ("Patches", patches),
            ("Key frames", keyFrames),
            ("Surfaces", surfaces),
            ("Flow", flow),
            ("Cover the lens", cover),
        ];
        return new("Map")
        {
            Children =
            [
                new("Orbit") { Components = [new Image { Color = Color.Clear }, this] },
                Kit.Plate(
                    "panel",
                    FromTopLeft(16, 16, 220, 396),
                    [
                        .. checks.Select(
                            static (check, row) => Kit.Check(check.Text, FromTopLeft(18, 16 + 40 * row, 190, 36), check.Toggle)
                        ),
                        Kit.Button("Locate", FromTopLeft(18, 266, 184, 52), new Button { OnClick = () => Film(inSavedMap: true) }),
                        Kit.Button(
                            "Map anew",
                            FromTopLeft(18, 326, 184, 52),
                            new Button { OnClick = () => Film(inSavedMap: false) },
                            ButtonStyle.Gold
                        ),
                    ]
                ),
                new("Preview")
                {
                    Rect = At(1, 1, 280, 210, -16, -16),
                    IsActive = false,
                    Components = [camera.output!],
                },
                Kit.Plate("pill", At(0, 0, 500, 38, 16, 24), Kit.Text(status, Fill(10, 0, 10, 0), size: 17)),
                Kit.Text(Legend, At(0, 0, 1000, 28, 24, 68), 16, Palette.Quiet, TextAlignment.MiddleLeft),
                Kit.Text("Drag to turn, scroll to zoom", At(1, 0, 300, 28, -20, 26), 16, Palette.Quiet, TextAlignment.MiddleRight),
            ],
        };
    }

    public void OnDrag(PointerEvent pointer)
    {
        yaw += pointer.Movement.X * DegreesPerPixel;
        pitch = Math.Clamp(pitch - pointer.Movement.Y * DegreesPerPixel, -89, 89);
    }

    public void OnScroll(PointerEvent pointer) => distance = Math.Clamp(distance * MathF.Pow(0.88f, pointer.Scrolling.Y), 1, 50);

    protected override void OnStarted()
    {
        // The camera moves by frames shown, not by the clock, so that a slow window does not make it jump.
        // While it is covered it goes back, so that it comes out at another place that the map knows.
        camera.OnCameraPreviewUpdated += () => filmFrame = Math.Max(0, filmFrame + (isCovered ? -1 : 1));
        CameraPlugins.Use(new RoomSource(room with { PoseAt = _ => isCovered ? null : room.PoseAt(filmFrame / FramesPerSecond) }));
        World.Add(new SceneObject("Orbit camera") { Components = [orbit] });
        World.Add(new SceneObject("Preview camera") { Layer = PreviewLayer, Components = [camera.engineCamera!] });
        vision = World.Add(MappingObject.Build(camera));
        vision.Get<Mapping3dBehaviour>()!.MapScale = MapScale;
        vision.Get<KeyFrameTracker>()!.visualiseKeyFrames = true;
        vision.Get<MapPointTracker>()!.visualiseMapPoints = true;
        vision.Get<FlowTracker>()!.visualiseFlow = true;
        vision.IsActive = true;
        LoadSavedMap();
        ApplyChecks();
    }

    protected override void OnLateUpdate()
    {
        ApplyChecks();
        var map = Mapping.GetMapStatus();
        var tracked = Mapping.GetTrackingStatus().activeMapPointCount;
        var state =
            !camera.output!.Object.IsActive ? "saved map"
            : tracked > 0 ? $"tracking {tracked} points"
            : "searching";
        status.Text = $"{map.keyFrameCount} key frames, {map.mapPointCount} points, {map.surfaceCount} surfaces: {state}";

        // The map has the axes of its first camera, which looks down. The view is levelled with the room's floor.
        var roomUp = Vector3.Transform(-Vector3.UnitY, Quaternion.Inverse(room.PoseAt(0)!.Value.Rotation));
        var up = roomUp with { Y = -roomUp.Y };
        var level = Quaternion.Facing(Vector3.UnitZ - up * up.Z, up);
        orbit.Placement.Rotation = level * Quaternion.FromEuler(pitch, yaw, 0);
        orbit.Placement.Position = Pivot - orbit.Placement.DirectionToWorld(Vector3.UnitZ) * distance;
    }

    // These are roots of their own, since the page's canvas would scale them.
    protected override void OnDestroyed()
    {
        if (vision == null)
            return;
        vision.Destroy();
        orbit.Object.Destroy();
        camera.engineCamera!.Object.Destroy();
    }

    private void ApplyChecks()
    {
        var pointTracker = vision.Get<MapPointTracker>()!;
        pointTracker.reconstructDescriptors = patches.IsOn;
        pointTracker.mapPointSyncLevel = points.IsOn ? MapPointSyncLevel.All : MapPointSyncLevel.None;
        vision.Get<KeyFrameTracker>()!.keyFrameSyncLevel = keyFrames.IsOn ? KeyFrameSyncLevel.All : KeyFrameSyncLevel.None;
        vision.Get<SurfaceTracker>()!.surfaceSyncLevel = surfaces.IsOn ? SurfaceSyncLevel.All : SurfaceSyncLevel.None;
        vision.Get<FlowTracker>()!.flowSyncLevel = flow.IsOn ? FlowSyncLevel.CurrentAndOldest : FlowSyncLevel.None;
    }

    private void LoadSavedMap()
    {
        // The behaviour loads the vocabulary too, but in the background: the frame at which the camera is found would vary.
        Mapping.LoadBagOfWordsVocabulary(Read(MappingObject.VocabularyPath));
        Mapping.getMap().Load(Read(RoomTours.ExampleMapPath));

        byte[] Read(string path) => File.ReadAllBytes(Path.Combine(World.Application.ContentFolder, path));
    }

    private void Film(bool inSavedMap)
    {
        vision.IsActive = false;
        filmFrame = 0;
        vision.IsActive = true;
        if (inSavedMap)
            LoadSavedMap();
        camera.output!.Object.IsActive = true;
        camera.InitializeCamera(static answer => answer(true), static _ => { });
    }
}
