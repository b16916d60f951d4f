namespace Tarvel.Vision;

/// <summary>A point of the map. Guarded by <see cref="MapStore.Gate"/>.</summary>
/// <param name="origin">The key frame that the patch was cut from.</param>
internal sealed class StoredPoint(MapPointId id, StoredKeyFrame origin, Patch patch)
{
    public MapPointId Id => id;

    public StoredKeyFrame Origin => origin;

    public Patch Patch => patch;

    public required Vector3 Position { get; set; }

    /// <summary>Null unless it lies on a surface.</summary>
    public Vector3? SurfaceNormal { get; set; }

    public List<StoredKeyFrame> Observers { get; } = [];

    /// <summary>The first frame in which the tracker may look for it again. Belongs to the tracking thread.</summary>
    public FrameId NextSearch { get; set; }

    /// <summary>A point without a surface is taken to face its first camera.</summary>
    public PointAppearance Appearance => new(Position, SurfaceNormal ?? DirectionTo(origin), origin.View, patch);

    public Vector3 AverageDirectionToCameras =>
        Observers.Aggregate(Vector3.Zero, (sum, observer) => sum + DirectionTo(observer)).Normalised();

    public float OriginDistance => Vector3.Distance(Position, origin.View.Pose.Position);

    /// <summary>The widest angle between its first camera and another, in degrees.</summary>
    public float Parallax => Observers.Max(observer => View.AngleBetween(DirectionTo(origin), DirectionTo(observer)));

    private Vector3 DirectionTo(StoredKeyFrame keyFrame) => (keyFrame.View.Pose.Position - Position).Normalised();
}

/// <summary>A copy of all that is needed to look for a map point, for use outside the lock.</summary>
internal readonly record struct PointAppearance(Vector3 Position, Vector3 Normal, View Origin, Patch Patch)
{
    public Vector2? Find(in View view, GrayImage image, Vector2 guess) => Patch.Find(Origin, Position, Normal, view, image, guess);
}
