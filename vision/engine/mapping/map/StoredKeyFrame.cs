namespace Tarvel.Vision;

/// <summary>A frame that anchors the map. Guarded by <see cref="MapStore.Gate"/>.</summary>
internal sealed class StoredKeyFrame(KeyFrameId id, IslandId island, Vector2 imageSize)
{
    public KeyFrameId Id => id;

    public IslandId Island => island;

    public Vector2 ImageSize => imageSize;

    /// <summary><see cref="FrameId.NoFrame"/> in a loaded map.</summary>
    public FrameId FrameId { get; init; } = FrameId.NoFrame;

    public required View View { get; set; }

    /// <summary>The earlier key frame that shared most points with it. Null for the first of an island.</summary>
    public StoredKeyFrame? Parent { get; set; }

    /// <summary>The pixel at which it sees each of its points.</summary>
    public Dictionary<StoredPoint, Vector2> Observations { get; } = [];

    /// <summary>Empty until the mapping thread has described it. It is replaced as a whole, so it can be read without the lock.</summary>
    public FeatureSet Features { get; set; } = FeatureSet.Empty;

    /// <summary>The other key frames that see any of its points, with how many. Those with the most come first.</summary>
    public IEnumerable<KeyValuePair<StoredKeyFrame, int>> CountSharedPoints() =>
        Observations
            .Keys.SelectMany(static point => point.Observers)
            .Where(other => other != this)
            .CountBy(static other => other)
            .OrderByDescending(static shared => shared.Value);
}
