namespace Tarvel.Infrastructure;

/// <summary>The client of a platform without notifications.</summary>
public sealed class NotificationsClientEmpty : NotificationsClient
{
    public override IEnumerable<IReadOnlyDictionary<string, string>> Notifications => [];

    public override void ClearNotifications() { }

    public override void RegisterForNotifications(
        bool includeAlerts,
        bool includeBadge,
        bool includeSound,
        bool registerForRemoteNotifications,
        OnRegisterForRemoteNotificationsFailure onFailure
    ) { }

    public override void RequestLocalNotification(int id, DateTime alarmTime, Notification notification) { }

    public override void CancelLocalNotification(int id) { }

    public override void ResetApplicationBadgeNumber() { }
}
