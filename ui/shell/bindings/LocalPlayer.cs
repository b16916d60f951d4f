using Tarvel.Infrastructure;

/// <summary>
/// The logged-in player's client halves. Every login makes new ones, so do not keep them: see
/// <see cref="Subscriptions.FollowPlayer{T}"/>.
/// </summary>
public static class LocalPlayer
{
    public static bool IsOnline => Client.User is { IsOnline: true };

    /// <summary>Null while offline.</summary>
    public static OnlineUserClient? User => IsOnline ? Client.User!.OnlineUser : null;

    /// <summary>The server's date and time, for countdowns and ages. While offline, the local ones.</summary>
    public static DateTime ServerUtcNow => Get<TimeOffsetClient>()?.ServerUtcNow ?? World.Current.Clock.UtcNow.UtcDateTime;

    /// <summary>Returns a client half, or null while offline.</summary>
    public static T? Get<T>()
        where T : class => User?.Object.Get<T>();
}
