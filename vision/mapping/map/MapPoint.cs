namespace Tarvel;

/// <summary>A point of the map, in the scene's axes and in map units.</summary>
/// <param name="level0Distance">The distance from which its patch was taken.</param>
/// <param name="parallaxScore">The widest angle between the first view of it and another, in degrees.</param>
/// <param name="keyFrameIds">The key frames that see it. Null in a deletion.</param>
public readonly record struct MapPoint(
    MapPointId id,
    Vector3 worldPosition,
    Vector3 averageDirectionToKeyFrameCameras,
    float level0Distance,
    float parallaxScore,
    KeyFrameId[]? keyFrameIds
);

/// <param name="data">Of a deleted point, only the id is set.</param>
public readonly record struct MapPointChange(MapPoint data, bool deleted);
