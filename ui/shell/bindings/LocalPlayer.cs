/// <summary>
/// The logged-in player's client halves. Every login makes new ones, so do not keep them: see
/// <see cref="Subscriptions.FollowPlayer{T}"/>.
/// </summary>
public static class LocalPlayer
{
    public static bool IsOnline => Client.User is { IsOnline: true };

    /// <summary>Null while offline.</summary>
    public static OnlineUserClient? User => IsOnline ? Client.User!.OnlineUser : null;

    /// <summary>Returns a client half, or null while offline.</summary>
    public static T? Get<T>()
        where T : class => User?.Object.Get<T>();
}
