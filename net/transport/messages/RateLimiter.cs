namespace Tarvel;

/// <summary>A token bucket on the current world's clock. Thread-safe.</summary>
/// <param name="burst">How many tokens can be taken at once.</param>
/// <param name="refillSeconds">Time after which one token comes back.</param>
public sealed class RateLimiter(int burst, double refillSeconds)
{
    private readonly Lock gate = new();
    private double fullAt;

    /// <summary>Whether every token has come back, so that this limiter is as good as a new one.</summary>
    public bool IsFull => World.Current.Clock.RealTime >= Volatile.Read(ref fullAt);

    /// <summary>Takes a token. Returns false if there is none.</summary>
    public bool TryTake()
    {
        var now = World.Current.Clock.RealTime;
        lock (gate)
        {
            var missingTokens = (fullAt - now) / refillSeconds;
            if (missingTokens > burst - 1 + 1e-6)
                return false;
            fullAt = Math.Max(fullAt, now) + refillSeconds;
            return true;
        }
    }
}
