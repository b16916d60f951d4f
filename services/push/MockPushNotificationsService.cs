/*
 * Answers false from inside each call, so the callback has already run when the method returns.
 * Callers must therefore have their own state ready before they call. No argument except the
 * callback is read, so the recipient, topic and notification make no difference to the answer, and
 * nothing is logged.
 */
using static Tarvel.Infrastructure.PushNotificationService;

namespace Tarvel.Infrastructure;

/// <summary>Without a backend no device can be reached, so every operation fails.</summary>
public sealed class MockPushNotificationsService : MockServiceConnection, IPushNotificationsService
{
    public void SubscribeToTopic(NotificationRecipient recipient, string topic, OnSubscribedToTopic onComplete) => onComplete(false);

    public void UnsubscribeFromTopic(NotificationRecipient recipient, string topic, OnUnsubscribedFromTopic onComplete) =>
        onComplete(false);

    public void SendNotificationToDevice(
        NotificationRecipient recipient,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToDevice onComplete
    ) => onComplete(false);

    public void SendNotificationToTopic(
        string topic,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToTopic onComplete
    ) => onComplete(false);
}
