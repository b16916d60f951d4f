using Tarvel.Infrastructure;

/// <summary>Names the game's push topics, one for all players and one for each, and sends notifications to them.</summary>
public sealed class NotificationsServer : MonoSingleton<NotificationsServer>
{
    private static IPushNotificationsService? Service => NetworkServices.Instance.PushNotificationsService;

    private static string TopicPrefix => $"duskmiretcg_{JsonRpcNetwork.Instance.EnvironmentName}";

    public static string GetAllPlayersTopicName() => $"{TopicPrefix}_allplayers";

    /// <param name="userId">The entry id of the player's profile.</param>
    public static string GetTopicNameForUser(string? userId) => $"{TopicPrefix}_user_{userId}";

    /// <inheritdoc cref="GetTopicNameForUser"/>
    public static void SendNotificationToUser(
        string userId,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        Action<bool> onSent
    )
    {
        if (Service is { } service)
            service.SendNotificationToTopic(GetTopicNameForUser(userId), notification, timeToLive, collapseKey, onSent.Invoke);
        else
            onSent(false);
    }

    public void SubscribeToTopics(ProfileId user, NotificationRecipient recipient)
    {
        foreach (var topic in GetTopics(user))
            Service?.SubscribeToTopic(recipient, topic, static _ => { });
    }

    public void UnsubscribeFromTopics(ProfileId user, NotificationRecipient recipient)
    {
        foreach (var topic in GetTopics(user))
            Service?.UnsubscribeFromTopic(recipient, topic, static _ => { });
    }

    private static string[] GetTopics(ProfileId user) => [GetAllPlayersTopicName(), GetTopicNameForUser(user.entryId)];
}
