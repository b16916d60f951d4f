/// <summary>The device's position, by which a load balancer can choose a near server. It is sent only if it was obtained.</summary>
public sealed class GeoLocationForLoginProvider : MonoSingleton<GeoLocationForLoginProvider>
{
    public double Latitude { get; set; }

    public double Longitude { get; set; }

    public bool ObtainedLocation { get; set; }

    /// <summary>Does nothing: no platform of the game provides a position.</summary>
    public void StartLookup() { }

    /// <inheritdoc cref="StartLookup"/>
    public void StopLookup() { }
}
