using Tarvel.Infrastructure;

/// <summary>
/// Limits how often each player may do something. Use the server's instance, <see cref="World.Get{T}"/>, so that a new login does not
/// reset the limit.
/// </summary>
public abstract class PlayerLimiter(int burst, double refillSeconds)
{
    private readonly Dictionary<ProfileId, RateLimiter> limiters = [];

    /// <summary>Counts an action. Returns false if the player has used up the limit.</summary>
    public bool TryTake(ProfileId player)
    {
        if (!limiters.TryGetValue(player, out var limiter))
        {
            RemoveIdlePlayers();
            limiter = new RateLimiter(burst, refillSeconds);
            limiters.Add(player, limiter);
        }
        return limiter.TryTake();
    }

    private void RemoveIdlePlayers()
    {
        foreach (var (player, limiter) in limiters)
        {
            if (limiter.IsFull)
                limiters.Remove(player);
        }
    }
}
