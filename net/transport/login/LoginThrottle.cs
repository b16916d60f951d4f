using System.Net;

namespace Tarvel;

/// <summary>
/// Makes decrypted logins wait for their address's turn. A login loads a profile and may create an account, all on the main
/// thread, so one address that logged in without pause would slow down every player. Main thread only.
/// </summary>
internal sealed class LoginThrottle(PeerLimits limits)
{
    private readonly Dictionary<IPAddress, Sender> senders = [];
    private readonly List<DecryptionTask> unlimited = [];

    public int AddressCount => senders.Count;

    public void Add(DecryptionTask login)
    {
        if (!IPAddress.TryParse(login.connection.IpAddress, out var address) || PeerAddress.IsThisMachine(address))
        {
            unlimited.Add(login);
            return;
        }

        var subscriber = PeerAddress.GetSubscriber(address);
        if (!senders.TryGetValue(subscriber, out var sender))
            senders.Add(subscriber, sender = new Sender(new RateLimiter(limits.LoginBurstPerAddress, limits.LoginRefillSeconds)));
        sender.Waiting.Add(login);
    }

    /// <summary>Moves the logins whose turn has come to <paramref name="due"/>, at most one of each address. Call it once a frame.</summary>
    public void TakeDue(Queue<DecryptionTask> due)
    {
        unlimited.ForEach(due.Enqueue);
        unlimited.Clear();
        foreach (var (address, sender) in senders)
        {
            sender.Waiting.RemoveAll(static login => !login.connection.IsConnected);
            if (sender.Waiting.Count > 0 && sender.Limiter.TryTake())
            {
                due.Enqueue(sender.Waiting[0]);
                sender.Waiting.RemoveAt(0);
            }
            else if (sender.Waiting.Count == 0 && sender.Limiter.IsFull)
            {
                senders.Remove(address);
            }
        }
    }

    private sealed record Sender(RateLimiter Limiter)
    {
        public List<DecryptionTask> Waiting { get; } = [];
    }
}
