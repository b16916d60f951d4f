namespace Tarvel.Infrastructure;

/// <summary>Drives the <see cref="INotificationPlugin"/>. A subclass registers with one push network.</summary>
public abstract class NotificationsClientAndroid(INotificationPlugin notificationService) : NotificationsClient
{
    private protected static readonly Logger logger = Logging.GetLogger(typeof(NotificationsClientAndroid));

    private readonly List<IReadOnlyDictionary<string, string>> notifications = [];

    public override IEnumerable<IReadOnlyDictionary<string, string>> Notifications
    {
        get
        {
            foreach (var (keys, values) in notificationService.GetAndClearNotifications())
            {
                var data = new Dictionary<string, string>();
                foreach (var (key, value) in keys.Zip(values))
                    data[key] = value;
                notifications.Add(data);
            }
            foreach (var notification in notifications.ToArray())
                yield return notification;
        }
    }

    public override void ClearNotifications() => notifications.Clear();

    /// <summary>Android has no options for alerts, badge and sound.</summary>
    public override void RegisterForNotifications(
        bool includeAlerts,
        bool includeBadge,
        bool includeSound,
        bool registerForRemoteNotifications,
        OnRegisterForRemoteNotificationsFailure onFailure
    )
    {
        if (registerForRemoteNotifications)
            InitialiseRemoteNotifications(onFailure);
    }

    public override void RequestLocalNotification(int id, DateTime alarmTime, Notification notification)
    {
        var display = notification.NotificationDisplayAndroid ?? throw new ArgumentException("The notification has no Android options");
        var extras = new Dictionary<string, object>();
        foreach (var (key, value) in notification.UserInfo.Concat(display.DisplayInfo))
            extras[key] = value;
        var isHighPriority = notification.Priority == NotificationPriority.High;
        notificationService.RequestLocalNotification(id, (long)alarmTime.ToTimestampMS(), isHighPriority, extras);
    }

    public override void CancelLocalNotification(int id) => notificationService.CancelLocalNotification(id);

    public override void ResetApplicationBadgeNumber() { }

    /// <summary>Queues an action for the next frame. Any thread may call this.</summary>
    public void RunOnMainThread(Action action) => World.Post(action);

    protected abstract void InitialiseRemoteNotifications(OnRegisterForRemoteNotificationsFailure onFailure);

    /// <summary>Reports a token on the main thread, unless it is the latest one already. Any thread may call this.</summary>
    protected void ReportToken(NotificationRecipient recipient) =>
        RunOnMainThread(() =>
        {
            if (recipient != LatestDeviceToken)
                OnNewDeviceTokenReceivedInternal(recipient);
        });
}
