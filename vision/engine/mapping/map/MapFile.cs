using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>The saved form of a map: its key frames, its points with their patches and observations, and its surfaces.</summary>
internal static class MapFile
{
    private const string Signature = "MAP1";

    /// <summary>Leaves room for new ids.</summary>
    private const int MaxId = int.MaxValue / 2;

    /// <summary>The caller holds the map's lock.</summary>
    public static byte[] Write(MapStore map)
    {
        var writer = new PackedWriter(Signature);
        writer.Write(map.KeyFrames.Count);
        foreach (var keyFrame in map.KeyFrames.Values)
        {
            var features = keyFrame.Features;
            var parent = keyFrame.Parent?.Id ?? KeyFrameId.None;
            writer.Write(new KeyFrameHeader(keyFrame.Id, keyFrame.Island, parent, keyFrame.ImageSize, keyFrame.View));
            writer.WriteArray<KeyFrameFeature>(features.Features);
            writer.WriteArray<Descriptor>(features.Descriptors);
        }
        writer.Write(map.Points.Count);
        foreach (var point in map.Points.Values)
        {
            writer.Write(new PointHeader(point.Id, point.Origin.Id, point.Position));
            writer.WriteArray<byte>(point.Patch.Pixels.Pixels);
            writer.WriteArray<Observation>([.. point.Observers.Select(it => new Observation(it.Id, it.Observations[point]))]);
        }
        writer.Write(map.Surfaces.Count);
        foreach (var surface in map.Surfaces.Values)
        {
            writer.Write(new SurfaceHeader(surface.Id, surface.Island, surface.Plane));
            writer.WriteArray<MapPointId>(surface.PointIds);
            writer.WriteArray<Vector2>(surface.Hull);
        }
        return writer.ToBytes();
    }

    /// <exception cref="InvalidDataException">The bytes are not a map.</exception>
    public static MapStore Read(ReadOnlySpan<byte> bytes)
    {
        var reader = new PackedReader(bytes, Signature, "map");
        var map = new MapStore();
        for (var left = reader.Read<int>(); left > 0; left--)
            ReadKeyFrame(ref reader, map);
        for (var left = reader.Read<int>(); left > 0; left--)
            ReadPoint(ref reader, map);
        var islands = map.KeyFrames.Values.Select(static keyFrame => keyFrame.Island).ToHashSet();
        var surfaces = new List<StoredSurface>();
        for (var left = reader.Read<int>(); left > 0; left--)
        {
            var (id, island, plane) = reader.Read<SurfaceHeader>();
            var surface = new StoredSurface(id, island, plane, reader.ReadArray<MapPointId>(), reader.ReadArray<Vector2>());
            reader.Require(IsValidNextId((int)id, (int?)surfaces.LastOrDefault()?.Id ?? 0) && IsFinite([plane]) && IsFinite(surface.Hull));
            reader.Require(IsRotation(plane.ToWorld) && islands.Contains(island));
            surfaces.Add(surface);
        }
        foreach (var island in surfaces.GroupBy(static surface => surface.Island))
            map.SetSurfaces(island.Key, island);
        return map;
    }

    private static void ReadKeyFrame(ref PackedReader reader, MapStore map)
    {
        var (id, island, parentId, imageSize, view) = reader.Read<KeyFrameHeader>();
        var features = new FeatureSet(reader.ReadArray<KeyFrameFeature>(), reader.ReadArray<Descriptor>());
        var parent = map.KeyFrames.GetValueOrDefault(parentId);
        reader.Require(IsValidNextId((int)id, (int)map.KeyFrames.Keys.LastOrDefault()) && IsValidNextId((int)island, 0));
        reader.Require(parentId == KeyFrameId.None || parent is not null);
        reader.Require(IsFinite([view]) && IsRotation(view.Pose.Rotation) && features.Features.Length == features.Descriptors.Length);
        map.KeyFrames.Add(
            id,
            new StoredKeyFrame(id, island, imageSize)
            {
                View = view,
                Parent = parent,
                Features = features,
            }
        );
    }

    private static void ReadPoint(ref PackedReader reader, MapStore map)
    {
        var (id, originId, position) = reader.Read<PointHeader>();
        var pixels = reader.ReadArray<byte>();
        reader.Require(IsValidNextId((int)id, (int)map.Points.Keys.LastOrDefault()) && IsFinite([position]));
        reader.Require(map.KeyFrames.TryGetValue(originId, out var origin) && pixels.Length == Patch.EdgePixels * Patch.EdgePixels);
        var patch = new Patch(new GrayImage(Patch.EdgePixels, Patch.EdgePixels, pixels));
        var point = new StoredPoint(id, origin, patch) { Position = position };
        map.Points.Add(id, point);
        foreach (var (observerId, pixel) in reader.ReadArray<Observation>())
        {
            reader.Require(map.KeyFrames.TryGetValue(observerId, out var observer) && !observer.Observations.ContainsKey(point));
            reader.Require(IsFinite([pixel]));
            map.Observe(observer, point, pixel);
        }
        reader.Require(point.Observers.Contains(origin));
    }

    private static bool IsValidNextId(int id, int previous) => id > previous && id < MaxId;

    private static bool IsRotation(Quaternion quaternion) => Math.Abs(quaternion.Length() - 1) < 0.01f;

    /// <summary>For structs that consist of floats.</summary>
    private static bool IsFinite<T>(T[] values)
        where T : unmanaged => MemoryMarshal.Cast<T, float>(values).ToArray().All(float.IsFinite);

    private readonly record struct KeyFrameHeader(KeyFrameId Id, IslandId Island, KeyFrameId Parent, Vector2 ImageSize, View View);

    private readonly record struct PointHeader(MapPointId Id, KeyFrameId Origin, Vector3 Position);

    private readonly record struct Observation(KeyFrameId KeyFrame, Vector2 Pixel);

    private readonly record struct SurfaceHeader(SurfaceId Id, IslandId Island, PlaneFrame Plane);
}
