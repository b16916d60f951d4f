namespace Tarvel.Infrastructure;

/// <summary>What the load balancer knows about a client that it sends to this server.</summary>
/// <param name="ForceAccessWithoutRabbitMQ">Whether the client may log in while this server has no link to its broker.</param>
public sealed record AccessKeyData(double? Longitude, double? Latitude, string? GeoIpIsoCountryCode, bool ForceAccessWithoutRabbitMQ);
