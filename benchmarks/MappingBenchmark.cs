using Tarvel.Vision;
using VisionTool;

/// <summary>
/// Writes three rendered rooms as datasets, reads them back and plays them through the camera. The engine runs inline, so the
/// path is the same on every run, and a frame's time includes the work that the mapping thread would do beside it.
/// </summary>
internal static class MappingBenchmark
{
    private const int RandomTours = 12;
    private const int RandomTourFrames = 120;

    /// <summary>The mapper's thresholds were chosen with lower seeds.</summary>
    private const int FirstRandomSeed = 1000;

    public static void Run()
    {
        var folder = Path.GetFullPath("artifacts/mapping");
        RoomTool.WriteDatasets(folder);
        var results = RoomTours.All.AsParallel().AsOrdered().Select(tour => Measure(Path.Combine(folder, tour.Name))).ToList();
        foreach (var (tour, result) in RoomTours.All.Zip(results))
        {
            Console.WriteLine(
                $"{tour.Name}: {result.TrackedFrames} of {result.Frames} frames, {result.Path.ErrorMetres * 1000:0.0} mm off over "
                    + $"{result.Path.LengthMetres:0.00} m; {result.Map.keyFrameCount} key frames, {result.Map.mapPointCount} points, "
                    + $"{result.Map.surfaceCount} surfaces"
            );
        }
        Figures.Print(
            "tracked_share",
            results.Sum(static result => result.TrackedFrames) / (double)results.Sum(static result => result.Frames)
        );
        PrintShare("path_error_share", results.Average(static result => result.Path.ErrorShare));
        Figures.Print("frame_ms", results.Average(static result => result.FrameMilliseconds));
        Figures.Print("key_frame_ms", results.Average(static result => result.KeyFrameMilliseconds));
        MeasureRandomTours();
    }

    /// <summary>Shows whether the figures hold beyond the three tours. These are shorter, so the start weighs more.</summary>
    private static void MeasureRandomTours()
    {
        var runs = Enumerable.Range(FirstRandomSeed, RandomTours).AsParallel().Select(FilmRandomTour).ToList();
        var mapped = runs.FindAll(static run => run.Path is not null);
        Figures.Print("random_mapped_share", mapped.Count / (double)RandomTours);
        Figures.Print("random_tracked_share", runs.Average(static run => run.TrackedFrames) / RandomTourFrames);
        PrintShare("random_path_error_share", mapped.Average(static run => run.Path!.ErrorShare));
    }

    private static (int TrackedFrames, PathAlignment? Path) FilmRandomTour(int seed)
    {
        var room = RoomTours.CreateRandom(seed);
        using var rig = new MappingRig(new RoomSource(room));
        rig.Step(RandomTourFrames);
        return (rig.Poses.Count, rig.Poses.Count > 1 ? new PathAlignment(rig.Poses, room.PoseAt) : null);
    }

    private static void PrintShare(string name, float share) => Console.WriteLine(FormattableString.Invariant($"{name}: {share:0.#####}"));

    private static Result Measure(string folder)
    {
        var dataset = new TUMDataLoader
        {
            RGBFile = Path.Combine(folder, RoomSource.PictureListName),
            GroundTruthFile = Path.Combine(folder, RoomSource.GroundTruthName),
        };
        var timestamps = dataset.GetVexilCamTimestamps();
        using var rig = new MappingRig(new PictureSource(dataset.GetVexilCamFileList(), RoomSource.FieldOfView));
        rig.Step(timestamps.Count);
        if (rig.Errors.TryPeek(out var error) || rig.Poses.Count == 0)
            throw new InvalidOperationException(error ?? $"No frame of {folder} was tracked");

        var engine = VexilVBehaviour.Instance.VexilV!;
        return new Result(
            timestamps.Count,
            rig.Poses.Count,
            new PathAlignment(rig.Poses, FindTruth),
            rig.Map.GetMapStatus(),
            engine.GetProfileAverage("inputFrame") + engine.GetProfileAverage("mappingFrame"),
            engine.GetProfileAverage("mappingKeyFrame")
        );

        CameraPose? FindTruth(double seconds) =>
            dataset.FindClosestGroundTruth(timestamps[(int)Math.Round(seconds / ScanRig.FrameSeconds)]) is { } truth
                ? new CameraPose(truth.translation, truth.orientation)
                : null;
    }

    private sealed record Result(
        int Frames,
        int TrackedFrames,
        PathAlignment Path,
        MapStatus Map,
        float FrameMilliseconds,
        float KeyFrameMilliseconds
    );
}
