namespace VisionTool;

public static class RoomTool
{
    private const int ExampleFrames = 240;

    /// <summary>Writes each tour into a folder of its name.</summary>
    public static int WriteDatasets(string folder)
    {
        Parallel.ForEach(
            RoomTours.All,
            tour =>
                new RoomSource(tour.Create()).WriteDataset(
                    Path.Combine(folder, tour.Name),
                    PresetCaptureFormat.SMALL_30FPS,
                    RoomTours.Seconds
                )
        );
        Console.WriteLine(Path.GetFullPath(folder));
        return 0;
    }

    /// <summary>Maps <see cref="RoomTours.AroundTable"/>.</summary>
    public static int SaveExampleMap()
    {
        using var rig = new MappingRig(new RoomSource(RoomTours.AroundTable()));
        rig.Step(ExampleFrames);
        var path = Path.Combine(Application.FindContent(), RoomTours.ExampleMapPath);
        File.WriteAllBytes(path, rig.Map.Save());
        Console.WriteLine($"{path}: {rig.Map.GetMapStatus()}");
        return 0;
    }
}
