/*
 * Tests the map interface on the saved example map: change lists, the geometry of key frames and
 * points, the link graph, locking, and the refusal of bad files. xUnit makes a new instance of the
 * class for each test, so each starts with its own rig and a freshly loaded map. The helpers at
 * the end alter a file and renew its SHA-256 checksum, so that the change reaches the checks
 * behind the checksum.
 */
using System.Security.Cryptography;

public sealed class MapTests : IDisposable
{
    private readonly MappingRig rig = ExampleMap.Open(out _);

    private Map Map => rig.Map;

    public void Dispose() => rig.Dispose();

    [Fact]
    public void EachChangedIdIsHandedOutOnceAndAMissingOneIsADeletion()
    {
        KeyFrameId[]? all = null;
        Map.GetAllKeyFrameIds(ref all, out var count);
        // The buffer is made half as large again as needed, so only its first count entries are
        // ids.
        all!.Length.ShouldBe(count * 3 / 2);
        all[..count].Select(id => (int)id).ShouldBe(Enumerable.Range(1, count));

        // Subscribing comes before loading, so that the loaded key frames are counted as changes.
        // Points were not subscribed to and stay at 0.
        Map.Subscribe(MapChangeSubscription.KEY_FRAME);
        Map.Load(ExampleMap.Bytes);
        Map.GetMapChangeCounts(out var keyFrameChanges, out var pointChanges);
        (keyFrameChanges, pointChanges).ShouldBe((count, 0));
        var ids = new KeyFrameId[count];
        Should.Throw<IndexOutOfRangeException>(() => Map.GetChangedKeyFrameIds(ids, count + 1));
        // Takes two, then all that remain (-1), then none. The sums work out only if the failed
        // call above used up no ids.
        Map.GetChangedKeyFrameIds(ids, 2).ShouldBe(2);
        Map.GetChangedKeyFrameIds(ids, -1).ShouldBe(count - 2);
        Map.GetChangedKeyFrameIds(ids, -1).ShouldBe(0);

        var changes = new KeyFrameChange[3];
        MapPointId[]? buffer = null;
        // Starts at index 1 in both arrays, so 999 goes to changes[1] and key frame 1 to
        // changes[2]. The unknown id is reported as deleted instead of causing an error.
        Map.GetKeyFrames([KeyFrameId.None, (KeyFrameId)999, (KeyFrameId)1], 1, changes, 1, 2, ref buffer);
        changes[1].ShouldBe(new KeyFrameChange(new KeyFrame { id = (KeyFrameId)999 }, deleted: true));
        changes[2].data.mapPointIds.ShouldNotBeEmpty();
    }

    [Fact]
    public void AKeyFramesFeaturesLieWhereItSeesItsPoints()
    {
        var keyFrames = new KeyFrameChange[1];
        MapPointId[]? pointBuffer = null;
        Map.GetKeyFrames([(KeyFrameId)4], 0, keyFrames, 0, 1, ref pointBuffer);
        var keyFrame = keyFrames[0].data;
        var features = Map.GetKeyFrameFeatures(keyFrame.id, out var width, out var height, out var camera);
        (width, height).ShouldBe((640, 480));
        features.Select(feature => feature.level).Distinct().ShouldBe([0, 1, 2]);

        var feature = features.First(feature => keyFrame.mapPointIds!.Contains(feature.mapPointId));
        var points = new MapPointChange[1];
        KeyFrameId[]? keyFrameBuffer = null;
        Map.GetMapPoints([feature.mapPointId], 0, points, 0, 1, ref keyFrameBuffer);
        points[0].data.keyFrameIds!.ShouldContain(keyFrame.id);
        // Brings the point from the world into the key frame's own axes: first the position is
        // taken off, then the rotation undone.
        var local = Vector3.Transform(points[0].data.worldPosition - keyFrame.worldPosition, Quaternion.Inverse(keyFrame.worldRotation));
        // Pinhole projection with y negated, because it points up in the world and down in the
        // picture. A point straight ahead lands in the middle, at (320, 240).
        var pixel = new Vector2(local.X, -local.Y) / local.Z * camera.cameraXPixelsPerUnitZ + new Vector2(width, height) / 2;
        Vector2.Distance(pixel, feature.position).ShouldBeLessThan(1.5f);
    }

    [Fact]
    public void EssentialEdgesAreASpanningTreeAndStrongLinks()
    {
        KeyFrameId[]? ids = null;
        Map.GetAllKeyFrameIds(ref ids, out var count);
        // No link reaches this threshold, so only the tree is left: count - 1 edges, each listed
        // at both of its ends.
        Map.GetEssentialEdges(int.MaxValue, ids![..count]).Sum(links => links.Length).ShouldBe(2 * (count - 1));
        Map.GetEssentialEdges(50, ids[..count]).Sum(links => links.Length).ShouldBeGreaterThan(4 * count);
    }

    [Fact]
    public void TheReadLockKeepsOtherThreadsOutAndIsReleasedAfterAFailure()
    {
        var engine = VisionLibrary.Current.Map;
        // Fails on purpose inside a call that reads the map. Had it kept its read lock, the saver
        // below would still be waiting after readUnlock.
        Should.Throw<IndexOutOfRangeException>(() => Map.GetSurfaces([], 0, [], 0, length: 1));
        engine.readLockQuick();
        var saver = new Thread(() => engine.beginSave()) { IsBackground = true };
        saver.Start();
        saver.Join(200).ShouldBeFalse();
        engine.readUnlock();
        saver.Join(TimeSpan.FromMinutes(1)).ShouldBeTrue();
    }

    [Fact]
    public void ADamagedMapIsRefusedAndTheCurrentOneStays()
    {
        var good = ExampleMap.Bytes;
        // Works on a copy, because the bytes of the example map are shared by all tests.
        var flipped = good.ToArray();
        flipped[good.Length / 2] ^= 1;
        byte[][] damaged =
        [
            [],
            good[..10],
            good[..^1],
            flipped,
            WithChecksum(good[..5000]),
        ];
        var before = Map.GetMapStatus();
        foreach (var bytes in damaged)
            Should.Throw<InvalidDataException>(() => Map.Load(bytes));
        Map.GetMapStatus().ShouldBe(before);
    }

    [Fact]
    public void ForgedNumbersInAFileAtWorstGetItRefused()
    {
        var vocabulary = File.ReadAllBytes(Path.Combine(Application.FindContent(), MappingObject.VocabularyPath));
        var refused = 0;
        foreach (var value in new[] { -1, int.MaxValue })
        {
            // Offsets 4 to 96 make 24 places, with two values and two files 96 loads in all. A
            // load may succeed, but if it fails it must be with InvalidDataException.
            for (var offset = 4; offset < 100; offset += 4)
            {
                Try(() => Map.Load(Forge(ExampleMap.Bytes, offset, value)));
                Try(() => rig.Mapping.Mapping3d!.LoadBagOfWordsVocabulary(Forge(vocabulary, offset, value)));
            }
        }
        refused.ShouldBeGreaterThan(30);
        // Some forged files may have been accepted, so the rig must also run on with what they
        // left behind.
        rig.Step();
        rig.Errors.ShouldBeEmpty();

        void Try(Action load)
        {
            var exception = Record.Exception(load);
            exception?.ShouldBeOfType<InvalidDataException>();
            refused += exception is null ? 0 : 1;
        }
    }

    [Fact]
    public void AVocabularyWhoseNodesShareChildrenIsRefused()
    {
        // The root's first child takes the children of the second.
        const int NodeBytes = 48;
        const int RootFirstChildOffset = 40;
        var vocabulary = File.ReadAllBytes(Path.Combine(Application.FindContent(), MappingObject.VocabularyPath));
        // Nodes follow one another at 48 bytes each, so the field is at 40 for the root, 88 for
        // its first child and 136 for the second.
        var shared = BitConverter.ToInt32(vocabulary, RootFirstChildOffset + 2 * NodeBytes);
        var forged = Forge(vocabulary, RootFirstChildOffset + NodeBytes, shared);
        Should.Throw<InvalidDataException>(() => rig.Mapping.Mapping3d!.LoadBagOfWordsVocabulary(forged));
    }

    private static byte[] Forge(byte[] file, int offset, int value)
    {
        // The range makes a new array without the old checksum, so the caller's file stays
        // unchanged.
        var content = file[..^SHA256.HashSizeInBytes];
        BitConverter.TryWriteBytes(content.AsSpan(offset), value);
        return WithChecksum(content);
    }

    private static byte[] WithChecksum(byte[] content) => [.. content, .. SHA256.HashData(content)];
}
