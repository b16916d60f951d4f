using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class PushNotificationsWiring() : ServiceWiring<IPushNotificationsService>(NetworkServiceType.PUSH_NOTIFICATIONS_SENDER)
{
    protected override IPushNotificationsService CreateMock(NetworkServices host) => new MockPushNotificationsService();

    protected override IPushNotificationsService CreateClient(NetworkServices host)
    {
        var client = new NetworkPushNotificationService();
        client.Initialise(ServerSystemConfig.Instance);
        return client;
    }
}
