/// <summary>A map whose destinations <see cref="VFX_WorldMap_Destinations"/> pings.</summary>
public interface IWorldMap
{
    /// <summary>The markers on the map.</summary>
    IReadOnlyList<SceneObject> destinations { get; }
}
