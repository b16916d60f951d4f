using System.Net;

namespace Tarvel;

/// <summary>A <see cref="RateLimiter"/> for each address that clients come from. This machine's own are not limited. Main thread only.</summary>
/// <inheritdoc cref="RateLimiter" path="/param"/>
public sealed class AddressLimiter(int burst, double refillSeconds)
{
    private readonly Dictionary<IPAddress, RateLimiter> limiters = [];

    /// <summary>Takes a token of the client's address. Returns false if there is none.</summary>
    public bool TryTake(NetworkConnection client)
    {
        if (!IPAddress.TryParse(client.IpAddress, out var address) || PeerAddress.IsThisMachine(address))
            return true;
        var subscriber = PeerAddress.GetSubscriber(address);
        if (!limiters.TryGetValue(subscriber, out var limiter))
        {
            RemoveFull();
            limiter = new RateLimiter(burst, refillSeconds);
            limiters.Add(subscriber, limiter);
        }
        return limiter.TryTake();
    }

    private void RemoveFull()
    {
        foreach (var (subscriber, limiter) in limiters)
        {
            if (limiter.IsFull)
                limiters.Remove(subscriber);
        }
    }
}
