using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public enum SurfaceSyncLevel
{
    None = 0,
    All = 1,
}

/// <summary>Mirrors the planes that the engine has found, and can show each as a mesh with a collider.</summary>
public sealed class SurfaceTracker : MapMirror
{
    private const string FrontName = "SurfaceFront";
    private const string BackName = "SurfaceBack";

    private SurfaceSyncLevel oldSurfaceSyncLevel;
    private Dictionary<SurfaceId, Surface>? surfaces;
    private Dictionary<SurfaceId, SurfaceBehaviour>? surfaceBehaviours;
    private SceneObject? surfacesRoot;
    private SurfaceId[]? surfacesToCreate;
    private int numSurfacesToCreate;
    private SurfaceId[]? tempSurfaceIds;
    private SurfaceChange[]? tempSurfaces;

    /// <summary>The three events are raised before the change reaches the surface's object.</summary>
    public event Action<SurfaceId>? OnSurfaceCreated;

    public event Action<SurfaceId>? OnSurfaceUpdated;

    public event Action<SurfaceId>? OnSurfaceDeleted;

    public required VexilVBehaviour vexilVBehaviour { get; set; }

    /// <summary>A side without a material gets no mesh.</summary>
    public Material? surfaceFrontMaterial { get; set; }

    /// <inheritdoc cref="surfaceFrontMaterial"/>
    public Material? surfaceBackMaterial { get; set; }

    public SurfaceSyncLevel surfaceSyncLevel { get; set; }

    /// <summary>
    /// Setting it acts when the level next rises from none. After clearing it, each object goes at its surface's next change.
    /// </summary>
    public bool visualiseSurfaces { get; set; } = true;

    /// <summary>Give each new object a cylinder that shows the two tolerances of the search for planes.</summary>
    public bool visualiseSurfacesDimensions { get; set; }

    public int surfaceSyncBlockSize { get; set; } = 5;

    protected override bool IsWanted => surfaceSyncLevel != SurfaceSyncLevel.None;

    [MemberNotNullWhen(true, nameof(surfaceBehaviours))]
    private bool IsVisualising => visualiseSurfaces && surfaceBehaviours is not null;

    /// <summary>Null while the mirror is idle.</summary>
    public IReadOnlyDictionary<SurfaceId, Surface>? GetSurfaces() => surfaces;

    public int GetSurfaceCount() => surfaces?.Count ?? 0;

    /// <summary>Null while the mirror is not visualising.</summary>
    public IReadOnlyDictionary<SurfaceId, SurfaceBehaviour>? GetSurfaceBehaviours() => IsVisualising ? surfaceBehaviours : null;

    public void DestroyMeshes(SceneObject surfaceObject)
    {
        SetMesh(surfaceObject.Find(FrontName), null);
        SetMesh(surfaceObject.Find(BackName), null);
    }

    protected override void Synchronise(Mapping3d mapping)
    {
        var map = mapping.getMap();
        if (oldSurfaceSyncLevel == SurfaceSyncLevel.None)
            Begin(map);
        // Set before any event is raised, so that a handler that disables the mirror finds something to tidy up.
        oldSurfaceSyncLevel = surfaceSyncLevel;
        tempSurfaceIds = AtLeast(tempSurfaceIds, surfaceSyncBlockSize);
        tempSurfaces = Exactly(tempSurfaces, surfaceSyncBlockSize);

        StartBudget();
        var toleranceScale = ReadToleranceScale(map);
        while (numSurfacesToCreate > 0 && HasTimeLeft)
        {
            var count = Math.Min(numSurfacesToCreate, surfaceSyncBlockSize);
            numSurfacesToCreate -= count;
            ReadBlock(map, surfacesToCreate!, numSurfacesToCreate, count, toleranceScale);
        }
        if (numSurfacesToCreate == 0)
            surfacesToCreate = null;
        while (IsLive && HasTimeLeft && map.GetChangedSurfaceIds(tempSurfaceIds, surfaceSyncBlockSize) is > 0 and var count)
            ReadBlock(map, tempSurfaceIds, 0, count, toleranceScale);

        surfacesRoot?.Name = $"Surfaces ({(IsVisualising ? surfacesRoot.Children.Count : 0)})";
    }

    protected override void TidyUp()
    {
        if (oldSurfaceSyncLevel == SurfaceSyncLevel.None)
            return;
        mapping3dBehaviour.Mapping3d?.getMap().Unsubscribe(MapChangeSubscription.SURFACE);
        surfaces = null;
        tempSurfaceIds = null;
        surfaceBehaviours = null;
        TrackerHelpers.DestroyRoot(ref surfacesRoot);
        oldSurfaceSyncLevel = SurfaceSyncLevel.None;
    }

    /// <summary>A fan of triangles from the origin to the hull.</summary>
    private static TriangleMesh CreateMesh(Vector2[] hull, bool isFront)
    {
        Vector2[] points = [Vector2.Zero, .. hull];
        var triangles = new List<int>();
        for (var vertex = 1; vertex <= hull.Length; vertex++)
        {
            var next = vertex % hull.Length + 1;
            triangles.AddRange(isFront ? [0, next, vertex] : [0, vertex, next]);
        }
        return new TriangleMesh(
            [.. points.Select(static point => new Vector3(point.X, 0, point.Y))],
            [.. triangles],
            [.. Enumerable.Repeat(isFront ? Vector3.UnitY : -Vector3.UnitY, points.Length)],
            points
        );
    }

    private static void SetMesh(SceneObject? side, TriangleMesh? mesh)
    {
        side?.Get<MeshView>()!.Show(mesh);
        side?.Get<MeshCollider>()!.Mesh = mesh;
    }

    private static void AddSide(SceneObject surfaceObject, string name, Material? material)
    {
        // Drawn first, so that it does not tint the points that lie in it.
        if (material is not null)
            surfaceObject.Add(
                new SceneObject(name) { Components = [new MeshView { Material = material, Order = -1 }, new MeshCollider()] }
            );
    }

    private void Begin(Map map)
    {
        map.Subscribe(MapChangeSubscription.SURFACE);
        surfaces = [];
        if (visualiseSurfaces)
        {
            surfaceBehaviours = [];
            surfacesRoot = World.Add(new SceneObject("Surfaces (0)"));
        }
        map.GetAllSurfaceIds(ref surfacesToCreate, out numSurfacesToCreate);
    }

    /// <summary>The scale at which a cylinder shows how far apart, and how far off the plane, a surface's points may lie.</summary>
    private Vector3 ReadToleranceScale(Map map)
    {
        var engine = vexilVBehaviour.VexilV!;
        var halfHeight = engine.GetConfigurationFloat(ModuleType.MAPPING3D, "surfaceDistanceFromPlaneTolerance");
        var radius = engine.GetConfigurationFloat(ModuleType.MAPPING3D, "surfaceDistanceFromSurfaceTolerance");
        return new Vector3(2 * radius, halfHeight, 2 * radius) * map.GetMapStatus().mapMedianDensity;
    }

    private void ReadBlock(Map map, SurfaceId[] ids, int offset, int count, Vector3 toleranceScale)
    {
        map.GetSurfaces(ids, offset, tempSurfaces!, 0, count);
        for (var i = 0; i < count && IsLive; i++)
            UpdateSurface(tempSurfaces![i], toleranceScale);
    }

    private void UpdateSurface(SurfaceChange change, Vector3 toleranceScale)
    {
        var (surface, isDeleted) = change;
        var wasMirrored = surfaces!.Remove(surface.id);
        if (!isDeleted)
        {
            surfaces[surface.id] = surface;
            (wasMirrored ? OnSurfaceUpdated : OnSurfaceCreated)?.Invoke(surface.id);
        }
        else if (wasMirrored)
        {
            OnSurfaceDeleted?.Invoke(surface.id);
        }

        if (isDeleted || !IsVisualising)
        {
            RemoveObject(surface.id);
            return;
        }
        if (!surfaceBehaviours.TryGetValue(surface.id, out var marker))
            surfaceBehaviours[surface.id] = marker = CreateObject(surface, toleranceScale);
        marker.data = surface;
        marker.Placement.LocalRotation = Quaternion.Inverse(surface.worldToPlane);
        marker.Placement.LocalPosition = surface.origin * mapping3dBehaviour.MapScale;
        SetMesh(marker.Object.Find(FrontName), CreateMesh(surface.convexHull!, isFront: true));
        SetMesh(marker.Object.Find(BackName), CreateMesh(surface.convexHull!, isFront: false));
    }

    private SurfaceBehaviour CreateObject(Surface surface, Vector3 toleranceScale)
    {
        var surfaceObject = surfacesRoot!.Add(new SceneObject($"Surface-{(int)surface.id}"));
        surfaceObject.Placement.LocalScale = new Vector3(mapping3dBehaviour.MapScale);
        var marker = surfaceObject.Add(new SurfaceBehaviour { data = surface });
        AddSide(surfaceObject, FrontName, surfaceFrontMaterial);
        AddSide(surfaceObject, BackName, surfaceBackMaterial);
        TrackerHelpers.SortLastChild(surfacesRoot, static child => (int)child.Get<SurfaceBehaviour>()!.data.id);
        if (visualiseSurfacesDimensions)
            surfaceObject.Add(Primitives.Create(PrimitiveType.Cylinder, "Cylinder")).Placement.LocalScale = toleranceScale;
        return marker;
    }

    private void RemoveObject(SurfaceId id)
    {
        if (surfaceBehaviours is null || !surfaceBehaviours.Remove(id, out var marker))
            return;
        DestroyMeshes(marker.Object);
        marker.Object.DestroyNow();
    }
}
