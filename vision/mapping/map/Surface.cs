namespace Tarvel;

/// <summary>A plane among the map's points, in the scene's axes and in map units. Both arrays are null in a deletion.</summary>
/// <param name="worldToPlane">Turns the normal to y.</param>
/// <param name="convexHull">Its outline around the origin, as the plane's x and z.</param>
public readonly record struct Surface(
    SurfaceId id,
    Vector3 origin,
    Vector3 normal,
    Quaternion worldToPlane,
    MapPointId[]? mapPointIds,
    Vector2[]? convexHull
);

/// <param name="data">Of a deleted surface, only the id is set.</param>
public readonly record struct SurfaceChange(Surface data, bool deleted);
