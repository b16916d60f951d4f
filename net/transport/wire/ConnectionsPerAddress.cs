using System.Net;

namespace Tarvel;

/// <summary>Counts the connections of each address, and applies the <see cref="PeerLimits"/> for one address. Main thread only.</summary>
/// <param name="limits">Null allows any number.</param>
internal sealed class ConnectionsPerAddress(PeerLimits? limits)
{
    // The UDP library remembers a closed peer until its time-out, so an address must not be able to open new ones without pause.
    private const int AnonymousCooldownFrames = 60;

    private readonly Dictionary<IPAddress, int> all = [];
    private readonly Dictionary<IPAddress, int> anonymous = [];
    private readonly Queue<(IPAddress Address, int UntilFrame)> coolingDown = new();
    private int frame;

    public bool HasReachedLimit(IPAddress address) => all.GetValueOrDefault(address) >= limits?.MaxConnectionsPerAddress;

    /// <summary>Returns whether too many connections of an address have not logged in, those that were closed just now included.</summary>
    public bool HasReachedAnonymousLimit(IPAddress address) => anonymous.GetValueOrDefault(address) >= limits?.MaxAnonymousPerAddress;

    /// <summary>Counts a new connection, which has not logged in yet.</summary>
    public void Add(IPAddress address)
    {
        all.Increment(address);
        anonymous.Increment(address);
    }

    public void MarkLoggedIn(IPAddress address) => Decrement(anonymous, address);

    /// <summary>Counts a closed connection out.</summary>
    public void Remove(IPAddress address, bool hasLoggedIn)
    {
        Decrement(all, address);
        if (!hasLoggedIn)
            coolingDown.Enqueue((address, frame + AnonymousCooldownFrames));
    }

    public void EndFrame()
    {
        frame++;
        while (coolingDown.TryPeek(out var closed) && closed.UntilFrame <= frame)
            Decrement(anonymous, coolingDown.Dequeue().Address);
    }

    private static void Decrement(Dictionary<IPAddress, int> counts, IPAddress address)
    {
        if (counts.Decrement(address) == 0)
            counts.Remove(address);
    }
}
