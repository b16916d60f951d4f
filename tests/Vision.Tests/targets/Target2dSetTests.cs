/*
 * Checks how target sets are read from the versioned binary format and from a batch folder, and
 * that bad input is refused by name without spoiling good cards. Target2dSet parses one source and
 * passes targets to its first callback; Target2dManager gathers sets, notes the refused ones and
 * hands the rest to recognition, after which GetTargets tells what remains. Tests of the parser
 * alone therefore collect into the targets field, while those about refusals read Problems and
 * RefusedSets. The tests with a ScanRig run frames over altered sets to see that scanning goes on.
 */
using System.Buffers.Binary;

public class Target2dSetTests : VisionTest
{
    private readonly List<Target2d> targets = [];

    /// <summary>
    /// Writes a file by hand for each version. Later versions keep the earlier layout and add to
    /// it: version 2 an owner and a time, version 3 mark layouts and mark data for each target.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void ReadsEachVersion(int version)
    {
        var longName = new string('n', 200);
        var stream = new MemoryStream();
        var file = new BinaryWriter(stream);
        file.Write(version);
        // The id has a plain one-byte length, so 200 fits. BinaryWriter's own strings, used for
        // the layout names below, need a second length byte from 128 on.
        file.Write([200, .. System.Text.Encoding.ASCII.GetBytes(longName)]);
        if (version >= 2)
        {
            file.Write("\u0002me"u8);
            // Milliseconds since the Unix epoch: 86,400,000 is one day, so version 2 and later
            // expect the epoch plus one day.
            file.Write(86_400_000L);
        }
        if (version >= 3)
        {
            file.Write((short)2);
            foreach (var name in new[] { "first", longName })
            {
                file.Write(name); // two bytes of length for the long one
                file.Write((short)1);
                Array.ForEach([1f, 2f, 3f], file.Write);
            }
            file.Write([1, 0, 1, (byte)'m', 1, 0, 9, 0, 0]);
        }
        file.Write([1, 0, 1, (byte)'t']);
        Array.ForEach([630, 880], file.Write);
        Array.ForEach([0.063f, 0.088f, 6.3f, 8.8f], file.Write);
        // A four-byte length of 20 precedes twenty bytes of key points. At ten bytes each they
        // make the 2 that is expected below.
        file.Write([20, 0, 0, 0, .. new byte[20], 1, 0, 0, 0, 7, 0]);
        if (version >= 3)
            file.Write([1, 1, 0, 0, 0, .. BitConverter.GetBytes(10f)]);
        // Bytes after the last target must be ignored.
        file.Write("trailing");

        var set = new Target2dSet(targets.Add, _ => { }, _ => { });
        set.LoadFromVexilVConfig(new MemoryStream(stream.ToArray()));

        set.Id.ShouldBe(longName);
        set.DatabaseOwner.ShouldBe(version >= 2 ? "me" : null);
        set.LastModifiedTime.ShouldBe(DateTime.UnixEpoch.AddDays(version >= 2 ? 1 : 0));
        var target = targets.ShouldHaveSingleItem();
        (target.Name, target.PixelHeight, target.InGameHeight, target.BriskKeypointCount).ShouldBe(("t", 880, 8.8f, 2));
        target.LowResImageData.ShouldBeEmpty();
        (target.MarkReaderTargetData?.MarkLayout2d.Name).ShouldBe(version >= 3 ? longName : null);
        (target.MarkReaderTargetData?.MarkLayoutScale).ShouldBe(version >= 3 ? 10 : null);
    }

    [Fact]
    public void TruncatedAndRandomFilesAreRefusedByNameAndAddNothing()
    {
        var good = TestCards.Sets[0].Bytes!;
        var random = new Random(1);
        // The null and the unsupported version 4 come first, so the message about the version is
        // always Problems[1].
        List<byte[]?> broken = [null, [4, 0, 0, 0]];
        // The step grows with the length: 0 to 8 one by one, then 10, 12, 14, 16, 19 and so on.
        // Cuts are dense in the header and sparse in the bulk data.
        for (var length = 0; length < good.Length; length += 1 + length / 8)
            broken.Add(good[..length]);
        for (var i = 0; i < 200; i++)
        {
            var noise = new byte[random.Next(5, 3000)];
            random.NextBytes(noise);
            // Pure noise mostly fails at the version. Every other file therefore begins with a
            // valid version from 1 to 3, so that the noise reaches the code behind that check.
            broken.Add(i % 2 == 0 ? noise : [(byte)(1 + i % 3), 0, 0, 0, .. noise]);
        }

        var manager = new Target2dManager();
        foreach (var (i, bytes) in broken.Index())
        {
            manager.AddTargetSet(new PreloadedTargetSet($"set {i}", bytes));
            // Each broken set must cause exactly one problem, which also keeps the indices of the
            // two lists in step.
            Problems.Count.ShouldBe(i + 1);
            Problems[i].ShouldContain($"Target set 'set {i}' is refused");
        }
        manager.AddTargetSet(TestCards.Sets[0]);
        // The bytes are the same, so the id inside the file is too. A new name does not help: this
        // set is refused as well, which accounts for the extra one in the count.
        manager.AddTargetSet(TestCards.Sets[0] with { Name = "same id" });
        manager.ProvideToRecognition2d(new Recognition2d());

        Problems[1].ShouldEndWith("Unsupported vexilvdb version: 4");
        manager.RefusedSets.Count.ShouldBe(broken.Count + 1);
        manager.GetTargets().Count.ShouldBe(TestCards.KnownCount);
    }

    [Fact]
    public void DamagedBytesInASetNeverBreakThePipeline()
    {
        var random = new Random(2);
        var table = TestCards.Table(TestCards.Lying(0, 1));
        var good = TestCards.CreateSet("damaged", TestCards.CreateTargets(count: 1));
        for (var round = 0; round < 6; round++)
        {
            // A fresh copy for each round, so that damage does not add up.
            var bytes = good.Bytes!.ToArray();
            // Even rounds hit only bytes 40 to 839; odd rounds spread the damage over nearly the
            // whole file. The first 40 bytes are spared in both.
            for (var i = 0; i < 30; i++)
                bytes[random.Next(round % 2 == 0 ? 800 : bytes.Length - 100) + 40] = (byte)random.Next();
            using var rig = new ScanRig(table, [good with { Bytes = bytes }]);
            rig.Step(3);
            // Refusals are the only errors allowed, and there may be none, since damage can also
            // leave a set readable.
            rig.Errors.ShouldAllBe(error => error.Contains("is refused"));
        }
    }

    [Fact]
    public void ALengthIsCheckedBeforeItsBytesAreAllocated()
    {
        // A version 1 file: empty id, one target with an empty name, 24 bytes for two integers and
        // four floats, then a length of 100,000,000 with nothing behind it.
        byte[] file = [1, 0, 0, 0, 0, 1, 0, 0, .. new byte[24], .. BitConverter.GetBytes(100_000_000)];
        var set = new Target2dSet(targets.Add, _ => { }, _ => { });

        // The counter covers the current thread only, so tests running in parallel do not disturb
        // it. An array of the declared length would exceed the limit tenfold.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Should.Throw<EndOfStreamException>(() => set.LoadFromVexilVConfig(new MemoryStream(file)));
        (GC.GetAllocatedBytesForCurrentThread() - before).ShouldBeLessThan(10_000_000);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(0)]
    [InlineData(-6.3f)]
    public void TargetsOfImpossibleSizeAndSetsWithOnlyThoseAreRefused(float size)
    {
        var all = TestCards.CreateTargets(count: 3);
        // The two bad cards differ in the field that is wrong, so in-game and real-world sizes are
        // both checked.
        all[0].InGameWidth = size;
        all[1].RealWorldHeight = size;

        var manager = new Target2dManager();
        // This set holds only the two bad cards and is refused whole. The next set has the same id
        // and must still be accepted, so a refused set may not reserve its id.
        manager.AddTargetSet(TestCards.CreateSet("cards", all[..2]) with { Name = "unusable" });
        manager.AddTargetSet(TestCards.CreateSet("cards", all));
        manager.ProvideToRecognition2d(new Recognition2d());

        manager.RefusedSets.ShouldBe(["unusable"]);
        manager.GetTargets().ShouldHaveSingleItem().Name.ShouldBe(TestCards.NameOf(2));
        Problems.ShouldContain(problem => problem.Contains($"Target '{TestCards.NameOf(1)}' is refused"));
    }

    [Theory]
    [InlineData(20_000)] // the decoder would allocate it
    [InlineData(60_000)] // the decoder would throw
    public void APictureThatDeclaresAHugeSizeIsNotDecodedAndHidesNoOtherCard(int pixels)
    {
        var all = TestCards.CreateTargets(count: 2);
        // A JPEG follows the descriptors in the same array, behind one fixed-size record per key
        // point. Both pictures are altered in place, so this must happen before the set is
        // created.
        DeclareSize(all[0].BriskDescriptors.AsSpan(all[0].BriskKeypointCount * TargetFormat.DescriptorBytes));
        DeclareSize(all[1].LowResImageData);
        var table = TestCards.Table(TestCards.Lying(0, 1, x: -0.06f), TestCards.Lying(1, 2, x: 0.06f));
        using var rig = new ScanRig(table, [TestCards.CreateSet("huge", all)]);

        // Even at one byte per pixel, decoding 20,000 by 20,000 would take 400,000,000 bytes,
        // which is the limit set for the smaller case.
        var before = GC.GetAllocatedBytesForCurrentThread();
        rig.Step(5);
        (GC.GetAllocatedBytesForCurrentThread() - before).ShouldBeLessThan((long)pixels * pixels);
        rig.Errors.ShouldBeEmpty();
        // Card 0 cannot be recognised without its descriptor picture, so its tag 1 is missing.
        // Card 1 has only its low-resolution picture altered and is still read.
        rig.Tags.ShouldHaveSingleItem().Tag.ShouldBe(2UL);

        // A JPEG's frame header: its marker, two bytes of length, one of precision, then height and width.
        void DeclareSize(Span<byte> jpeg)
        {
            var header = jpeg[jpeg.IndexOf<byte>([0xFF, 0xC0])..];
            BinaryPrimitives.WriteUInt16BigEndian(header[5..], (ushort)pixels);
            BinaryPrimitives.WriteUInt16BigEndian(header[7..], (ushort)pixels);
        }
    }

    [Fact]
    public void ABatchDeliversItsCardsAndRefusesBadOnesByName()
    {
        var source = TestCards.CreateTargets(count: 1)[0];
        var batch = Path.Combine(Folder, "batch");
        var categories = Directory.CreateDirectory(Path.Combine(batch, "categories")).FullName;
        File.WriteAllBytes(Path.Combine(categories, "k"), source.BriskKeypoints!);
        File.WriteAllBytes(Path.Combine(categories, "d"), source.BriskDescriptors!);
        // The file outside the batch holds valid key points, so the three entries that lead to it
        // can be refused only for where it lies.
        File.WriteAllBytes(Path.Combine(Folder, "outside"), source.BriskKeypoints!);
        File.CreateSymbolicLink(Path.Combine(categories, "link"), Path.Combine(Folder, "outside"));
        Directory.CreateSymbolicLink(Path.Combine(categories, "up"), Folder);
        // The width is a string and the height a number, and both must be accepted. No file called
        // "none" exists, yet the good card is delivered without its low-resolution picture.
        string Entry(int count, string keypoints) =>
            $$"""{ "imageWidth": "630", "imageHeight": 880, "briskKeyPointCount": {{count}}, "briskKeyPoints": "{{keypoints}}", "briskDescriptor": "d", "lowResImage": "none" }""";
        File.WriteAllText(
            Path.Combine(batch, "clientcarddata.json"),
            $$"""
            { "categories": {
                "elsewhere": { "otherBatchId": null },
                "escapes": {{Entry(10, "../../outside")}},
                "linked file": {{Entry(10, "link")}},
                "linked folder": {{Entry(10, "up/outside")}},
                "too many": {{Entry(100_000, "k")}},
                "no key points": {{Entry(10, "missing")}},
                "good": {{Entry(source.BriskKeypointCount, "k")}}
            } }
            """
        );

        new Target2dSet(targets.Add, _ => { }, _ => { }).LoadFromVexilTagConfig(batch);
        // Targets arrive over several steps. At least three reach the callback though only one
        // survives, so some bad cards are refused only later, by the manager.
        World.StepUntil(() => targets.Count >= 3);
        var manager = new Target2dManager();
        targets.ForEach(manager.AddTarget);
        manager.ProvideToRecognition2d(new Recognition2d());
        manager.ProvideToTracking2d(new Tracking2d());

        var good = manager.GetTargets().ShouldHaveSingleItem();
        (good.Name, good.RealWorldWidth, good.InGameHeight).ShouldBe(("good", 0.063f, 8.8f));
        foreach (var name in new[] { "escapes", "linked file", "linked folder", "too many", "no key points" })
            Problems.ShouldContain(problem => problem.Contains($"Target '{name}' is refused"));
    }
}
