using static Tarvel.Infrastructure.PushNotificationService;

namespace Tarvel.Infrastructure;

/// <summary>Sends push notifications to players' devices. Every operation calls back exactly once.</summary>
public interface IPushNotificationsService : ServiceConnection
{
    void SubscribeToTopic(NotificationRecipient recipient, string topic, OnSubscribedToTopic onComplete);

    void UnsubscribeFromTopic(NotificationRecipient recipient, string topic, OnUnsubscribedFromTopic onComplete);

    /// <param name="collapseKey">On Android, replaces an undelivered notification with the same key. May be null.</param>
    void SendNotificationToDevice(
        NotificationRecipient recipient,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToDevice onComplete
    );

    /// <inheritdoc cref="SendNotificationToDevice"/>
    void SendNotificationToTopic(
        string topic,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToTopic onComplete
    );
}

public sealed partial class NetworkServices
{
    public IPushNotificationsService? PushNotificationsService => GetService<IPushNotificationsService>();
}
