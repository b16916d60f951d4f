/// <summary>The device's position, by which a load balancer can choose a near server. The game looks up none, so it is sent only if set.</summary>
public sealed class GeoLocationForLoginProvider : MonoSingleton<GeoLocationForLoginProvider>
{
    public double Latitude { get; set; }

    public double Longitude { get; set; }

    public bool ObtainedLocation { get; set; }
}
