namespace Tarvel;

/// <summary>A camera pose that anchors the map, in the scene's axes and in map units.</summary>
/// <param name="mapPointIds">The points that it sees. Null in a deletion.</param>
public readonly record struct KeyFrame(
    KeyFrameId id,
    Vector3 worldPosition,
    Quaternion worldRotation,
    MapPointId[]? mapPointIds,
    IslandId islandId
);

/// <param name="data">Of a deleted key frame, only the id is set.</param>
public readonly record struct KeyFrameChange(KeyFrame data, bool deleted);
