using System.Net;
using System.Net.Sockets;

namespace Tarvel;

/// <summary>How the <see cref="PeerLimits"/> for one address see a peer's address.</summary>
internal static class PeerAddress
{
    private const int IPv6NetworkBytes = 8;

    /// <summary>Cuts an IPv6 address down to its /64 network, all of which belongs to one subscriber.</summary>
    public static IPAddress GetSubscriber(IPAddress address)
    {
        if (address.AddressFamily != AddressFamily.InterNetworkV6 || address.IsIPv4MappedToIPv6)
            return address;
        var bytes = address.GetAddressBytes();
        bytes.AsSpan(IPv6NetworkBytes).Clear();
        return new IPAddress(bytes);
    }

    /// <summary>True for 127.0.0.1 and ::1, where the operator's bots or relay run. Tests use the rest of 127.0.0.0/8 as strangers.</summary>
    public static bool IsThisMachine(IPAddress address) => address.Equals(IPAddress.Loopback) || address.Equals(IPAddress.IPv6Loopback);
}
