/// <summary>
/// Tests the loader for recorded datasets, which reads a list of pictures and a list of true poses
/// from two text files. Small handwritten files pin down time matching and error handling, and a
/// rendered room is written out, loaded again and played through the mapping rig.
/// </summary>
public class TUMDataLoaderTests : VisionTest
{
    /// <summary>
    /// Times are cut to whole milliseconds, not rounded: 10.0009 becomes 10000. Lines that begin
    /// with # are skipped.
    /// </summary>
    private const string Pictures = "# pictures\n10.0009 rgb/a.png\n# more\n10.0331 rgb/b.png";
    /// <summary>
    /// Time, position and quaternion. The first quaternion has length 2, and must come back as the
    /// identity.
    /// </summary>
    private const string Truth = "10.000 1 0 0 0 0 0 2\n10.030 2 0 0 0 0 0 1\n10.060 3 0 0 0 0 0 1";

    /// <summary>
    /// Poses are at 10000, 10030 and 10060. A time may lie up to 100 before the first, but must be
    /// below the last. At 10015 both neighbours are 15 away and the later one wins.
    /// </summary>
    [Theory]
    [InlineData(9_899, null)]
    [InlineData(9_900, 1f)]
    [InlineData(10_014, 1f)]
    [InlineData(10_015, 2f)]
    [InlineData(10_059, 3f)]
    [InlineData(10_060, null)]
    public void FindsTheClosestTruePose(long milliseconds, float? x)
    {
        var reading = Write(Pictures, Truth).FindClosestGroundTruth(milliseconds);
        (reading?.translation.X).ShouldBe(x);
        reading?.orientation.ShouldBe(Quaternion.Identity);
    }

    /// <summary>
    /// In the first case both times shorten to 1000 and so collide; the others lack a name, run
    /// backwards, hold a word for a number, or have no truth file.
    /// </summary>
    [Theory]
    [InlineData("1.0001 a\n1.0002 b", Truth, typeof(FormatException))]
    [InlineData("1.000 a\n2.000", Truth, typeof(IndexOutOfRangeException))]
    [InlineData(Pictures, "2.000 0 0 0 0 0 0 1\n1.000 0 0 0 0 0 0 1", typeof(FormatException))]
    [InlineData(Pictures, "1.000 0 0 0 0 0 0 1\n2.000 0 zero 0 0 0 0 1", typeof(FormatException))]
    [InlineData(Pictures, null, typeof(FileNotFoundException))]
    public void ABrokenDatasetThrowsAndLoadsOnceItIsMended(string pictures, string? truth, Type error)
    {
        var loader = Write(pictures, truth);
        Should.Throw(loader.Load, error);

        // Writes to the same paths, so the loader that failed must read them afresh and keep
        // nothing from its first attempt.
        Write(Pictures, Truth);
        loader.GetVexilCamTimestamps().ShouldBe([10_000, 10_033]);
        loader.GetGroundTruthReadings().Count.ShouldBe(3);
    }

    [Fact]
    public void ARenderedRoomIsReadBackAndPlaysDespiteDamagedPictures()
    {
        var room = RoomTours.AroundTable();
        new RoomSource(room).WriteDataset(Folder, PresetCaptureFormat.SMALL_30FPS, seconds: 0.2);
        var loader = CreateLoader();
        var truth = loader.FindClosestGroundTruth(loader.GetVexilCamTimestamps()[^1])!.Value;
        // At 30 pictures a second for 0.2 seconds there are six, the last at 5/30.
        Vector3.Distance(truth.translation, room.PoseAt(5 / 30.0)!.Value.Position).ShouldBeLessThan(1e-5f);

        var files = loader.GetVexilCamFileList();
        // One file has content that is no picture and one is empty; playback has to get past both
        // without an error.
        File.WriteAllText(files[2], "no picture");
        File.WriteAllText(files[3], "");
        using var rig = new MappingRig(new PictureSource(files, RoomSource.FieldOfView));
        rig.Step(files.Count);
        rig.Errors.ShouldBeEmpty();
        rig.Mapping.Mapping3d!.GetTrackingStatus().flowPointAverageAge.ShouldBeInRange(2, 3);
        rig.Map.IsInitialised().ShouldBeFalse();
    }

    private TUMDataLoader Write(string pictures, string? truth)
    {
        var loader = CreateLoader();
        File.WriteAllText(loader.RGBFile, pictures);
        if (truth is not null)
            File.WriteAllText(loader.GroundTruthFile, truth);
        return loader;
    }

    private TUMDataLoader CreateLoader() =>
        new()
        {
            RGBFile = Path.Combine(Folder, RoomSource.PictureListName),
            GroundTruthFile = Path.Combine(Folder, RoomSource.GroundTruthName),
        };
}
