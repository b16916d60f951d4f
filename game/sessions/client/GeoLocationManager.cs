/// <summary>Counts the users of the device's location services in the current world.</summary>
public sealed class GeoLocationManager
{
    private int referenceCounter;

    public static bool IsInUse => World.Current.Get<GeoLocationManager>().referenceCounter > 0;

    public static void AddUsageOfLocationServices() => World.Current.Get<GeoLocationManager>().referenceCounter++;

    public static void RemoveUsageOfLocationServicesAndStopIfUnused() => World.Current.Get<GeoLocationManager>().referenceCounter--;
}
