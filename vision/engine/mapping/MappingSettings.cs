namespace Tarvel.Vision;

/// <summary>The settings of the mapping module. Any thread may read them.</summary>
internal sealed class MappingSettings
{
    private const int MaxLevels = 8;

    private readonly Setting levels = Setting.Int("orbNumLevels", 3);
    private readonly Setting scaleFactor = Setting.Float("orbScaleFactor", 1.3f);
    private readonly Setting maxPatchChange = Setting.Float("opticalFlowMaxPatchChange", 16);
    private readonly Setting planeTolerance = Setting.Float("surfaceDistanceFromPlaneTolerance", 0.35f);
    private readonly Setting surfaceTolerance = Setting.Float("surfaceDistanceFromSurfaceTolerance", 5);
    private readonly Setting framesBeforeNewIsland = Setting.Int("lostFramesBeforeNewIsland", 90);
    private readonly Setting visualiseInitialisation = Setting.Bool("visualiseInitialisation", false);
    private readonly Setting visualiseRelocalisation = Setting.Bool("visualiseRelocalisation", false);

    public IReadOnlyList<Setting> All =>
        [
            levels,
            scaleFactor,
            maxPatchChange,
            planeTolerance,
            surfaceTolerance,
            framesBeforeNewIsland,
            visualiseInitialisation,
            visualiseRelocalisation,
        ];

    /// <summary>At how many scales a corner is described.</summary>
    public int Levels => Math.Clamp(levels.AsInt, 1, MaxLevels);

    public float ScaleFactor => Math.Clamp(scaleFactor.AsFloat, 1, 2);

    /// <summary>The mean change of brightness, in levels of 255, above which a flow point is dropped.</summary>
    public float MaxPatchChange => maxPatchChange.AsFloat;

    /// <summary>How far a surface's point may lie off its plane, as a multiple of the map's median density.</summary>
    public float PlaneTolerance => planeTolerance.AsFloat;

    /// <summary>How wide a gap within a surface may be, as a multiple of the map's median density.</summary>
    public float SurfaceTolerance => surfaceTolerance.AsFloat;

    /// <summary>Frames without corners, as from a covered lens, do not count.</summary>
    public int LostFramesBeforeNewIsland => framesBeforeNewIsland.AsInt;

    public bool VisualiseInitialisation => visualiseInitialisation.AsBool;

    public bool VisualiseRelocalisation => visualiseRelocalisation.AsBool;
}
