using System.Net;

namespace Tarvel.Infrastructure;

/// <summary>What the login learned about a player's device and whereabouts.</summary>
public sealed class SessionData
{
    public long loginUnixTimeMS;
    public string? deviceId;

    /// <summary>Null if the client's details could not be read.</summary>
    public DeviceDetails? deviceDetails;
    public IPAddress? ipAddress;
    public double longitude;
    public double latitude;

    /// <summary>Null unless a load balancer reported it.</summary>
    public string? geoIpIsoCountryCode;
    public ThirdPartyAuthType thirdPartyAuthType;
    public string? thirdPartyAuthId;
}
