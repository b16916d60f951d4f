using Tarvel.Infrastructure;

/// <summary>
/// Limits a player's challenges to people who do not have them as a friend. Friend lists are one-sided, so anyone who knows a
/// name can send those. There is one for each server, so that a new login does not reset it.
/// </summary>
public sealed class StrangerInvitationLimiter
{
    private const int Burst = 5;
    private const double RefillSeconds = 60;

    private readonly Dictionary<ProfileId, RateLimiter> limitersBySender = [];

    /// <summary>Counts an invitation. Returns false if the sender has sent too many.</summary>
    public bool TryTake(ProfileId sender)
    {
        if (!limitersBySender.TryGetValue(sender, out var limiter))
        {
            RemoveIdleSenders();
            limiter = new RateLimiter(Burst, RefillSeconds);
            limitersBySender.Add(sender, limiter);
        }
        return limiter.TryTake();
    }

    private void RemoveIdleSenders()
    {
        foreach (var (sender, limiter) in limitersBySender)
        {
            if (limiter.IsFull)
                limitersBySender.Remove(sender);
        }
    }
}
