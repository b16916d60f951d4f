namespace Tarvel.Vision;

/// <summary>A flat, connected group of map points. Immutable.</summary>
/// <param name="Id"><see cref="SurfaceId.None"/> until the map has taken it.</param>
/// <param name="Hull">Its outline in the plane's x and z, counter-clockwise.</param>
internal sealed record StoredSurface(SurfaceId Id, IslandId Island, PlaneFrame Plane, MapPointId[] PointIds, Vector2[] Hull);
