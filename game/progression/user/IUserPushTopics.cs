using Tarvel.Infrastructure;

/// <summary>The server-wide component that subscribes devices to push notifications. It is on the server's root object.</summary>
public interface IUserPushTopics
{
    void SubscribeToTopics(ProfileId user, NotificationRecipient recipient);

    void UnsubscribeFromTopics(ProfileId user, NotificationRecipient recipient);
}
