namespace Tarvel.Infrastructure;

/// <summary>The callbacks of the <see cref="IPushNotificationsService"/>.</summary>
public static class PushNotificationService
{
    public delegate void OnSubscribedToTopic(bool success);

    public delegate void OnUnsubscribedFromTopic(bool success);

    public delegate void OnSendNotificationToDevice(bool success);

    public delegate void OnSendNotificationToTopic(bool success);
}
