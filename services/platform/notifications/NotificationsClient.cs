namespace Tarvel.Infrastructure;

/// <summary>Registers the device for push notifications, schedules local ones, and collects those that arrive. Main thread only.</summary>
public abstract class NotificationsClient : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NotificationsClient));

    public delegate void OnRegisterForRemoteNotificationsFailure(string message);

    public event Action<NotificationRecipient>? OnNewDeviceTokenReceived;

    public event Action<NotificationRecipient>? OnDeviceTokenInvalidated;

    /// <summary>The client that fits the <see cref="DevicePlatform"/>. On a desktop it does nothing.</summary>
    public static NotificationsClient Instance
    {
        get
        {
            var slot = World.Current.Get<Slot>();
            if (slot.Instance != null)
                return slot.Instance;

            slot.Instance = DevicePlatform.Current.NotificationPlugin switch
            {
                { FcmManager: { } fcm } plugin => new NotificationsClientAndroidFCM(plugin, fcm),
                { AdmManager: { } adm } plugin => new NotificationsClientAndroidADM(plugin, adm),
                _ => new NotificationsClientEmpty(),
            };
            World.Current.Add(
                new SceneObject("(singleton) NotificationsService") { SurvivesSceneChange = true, Components = [slot.Instance] }
            );
            return slot.Instance;
        }
    }

    /// <summary>Null until a token arrives, and after that token was invalidated.</summary>
    public NotificationRecipient? LatestDeviceToken { get; set; }

    /// <summary>The data of every notification received since <see cref="ClearNotifications"/>, oldest first.</summary>
    public abstract IEnumerable<IReadOnlyDictionary<string, string>> Notifications { get; }

    public abstract void ClearNotifications();

    public abstract void RegisterForNotifications(
        bool includeAlerts,
        bool includeBadge,
        bool includeSound,
        bool registerForRemoteNotifications,
        OnRegisterForRemoteNotificationsFailure onFailure
    );

    /// <param name="alarmTime">When to show it, in UTC.</param>
    public abstract void RequestLocalNotification(int id, DateTime alarmTime, Notification notification);

    public abstract void CancelLocalNotification(int id);

    public abstract void ResetApplicationBadgeNumber();

    protected void OnNewDeviceTokenReceivedInternal(NotificationRecipient recipient)
    {
        LatestDeviceToken = recipient;
        logger.Raise(OnNewDeviceTokenReceived, recipient);
    }

    protected void OnDeviceTokenInvalidatedInternal(NotificationRecipient recipient)
    {
        if (recipient == LatestDeviceToken)
            LatestDeviceToken = null;
        logger.Raise(OnDeviceTokenInvalidated, recipient);
    }

    private sealed class Slot
    {
        public NotificationsClient? Instance;
    }
}
