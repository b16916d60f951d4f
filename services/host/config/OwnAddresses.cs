using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Tarvel.Infrastructure;

/// <summary>The IPv4 addresses by which other machines can reach this one.</summary>
public static class OwnAddresses
{
    private static readonly IPNetwork[] PrivateNetworks =
    [
        IPNetwork.Parse("10.0.0.0/8"),
        IPNetwork.Parse("172.16.0.0/12"),
        IPNetwork.Parse("192.168.0.0/16"),
    ];

    /// <summary>Returns them all. Those of an interface with a gateway come first, because containers have networks of their own.</summary>
    public static List<IPAddress> Find() =>
        [
            .. NetworkInterface
                .GetAllNetworkInterfaces()
                .Where(static card => card.OperationalStatus != OperationalStatus.Down)
                .Select(static card => card.GetIPProperties())
                .OrderByDescending(static card => card.GatewayAddresses.Count > 0)
                .SelectMany(static card => card.UnicastAddresses)
                .Select(static entry => entry.Address)
                .Where(static address => address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address)),
        ];

    /// <summary>Returns whether an address is private, and none of <paramref name="own"/>. A public one can be that of a router.</summary>
    public static bool IsForeignPrivate(string? address, List<IPAddress> own) =>
        IPAddress.TryParse(address, out var parsed)
        && Array.Exists(PrivateNetworks, network => network.Contains(parsed))
        && !own.Contains(parsed);
}
