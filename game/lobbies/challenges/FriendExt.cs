using Tarvel.Infrastructure;

/// <summary>Reads the game's presence properties of a friend.</summary>
public static class FriendExt
{
    public static PublicPlayerActivity GetCurrentActivity(this Friend friend) =>
        friend.TryGetProperty(PresenceKeys.PublicPlayerActivity, out PublicPlayerActivity activity)
            ? activity
            : PublicPlayerActivity.Unknown;

    public static bool IsAvailableForChallenge(this Friend friend) =>
        friend.GetCurrentActivity()
            is PublicPlayerActivity.Frontend
                or PublicPlayerActivity.FrontendDeckBuilder
                or PublicPlayerActivity.FrontendStore;

    /// <summary>Returns for how many seconds a friend has been in their match.</summary>
    /// <param name="serverUtcNow">The present, as <see cref="TimeOffsetClient.ServerUtcNow"/> gives it.</param>
    public static int GetTimeInMatch(this Friend friend, DateTime serverUtcNow)
    {
        var now = serverUtcNow.ToTimestampMS();
        var hasStarted = friend.TryGetProperty(PresenceKeys.MatchStartTime, out ulong startTime) && startTime != 0 && startTime < now;
        return hasStarted ? (int)((now - startTime) / 1000) : 0;
    }

    /// <summary>Returns the name of the avatar's sprite, or null.</summary>
    public static string? GetAvatar(this FriendClient friend)
    {
        friend.TryGetProperty(PresenceKeys.AvatarIcon, out string? payoutId);
        return PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out AvatarIcon? avatar) ? avatar.icon : null;
    }
}
