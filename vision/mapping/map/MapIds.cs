namespace Tarvel;

public enum KeyFrameId
{
    None = 0,
}

public enum MapPointId
{
    None = 0,
}

public enum SurfaceId
{
    None = 0,
}

/// <summary>A part of the map with an origin and a scale of its own. A camera that stays lost starts a new one.</summary>
public enum IslandId
{
    None = 0,
}

public enum MapChangeSubscription
{
    KEY_FRAME = 1,
    MAP_POINT = 2,
    SURFACE = 3,
}
