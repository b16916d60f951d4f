namespace Tarvel;

/// <param name="mapSize">The diagonal of the box around all points, in map units.</param>
/// <param name="mapMedianDensity">The median distance from a point to its nearest neighbour.</param>
public sealed record MapStatus(
    int keyFrameCount,
    int mapPointCount,
    int surfaceCount,
    bool mapInitialised,
    float mapSize,
    float mapMedianDensity
);
