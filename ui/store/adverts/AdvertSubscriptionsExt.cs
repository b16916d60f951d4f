using Tarvel.Infrastructure;

public static class AdvertSubscriptionsExt
{
    /// <summary>Binds to the <see cref="AdvertClient"/> now, if there is one, and to each that a later connection brings.</summary>
    /// <param name="bind">Gets the client, and subscriptions that end with that login at the latest.</param>
    public static void FollowAdverts(this Subscriptions subscriptions, Action<AdvertClient, Subscriptions> bind) =>
        subscriptions.FollowPlayer<OnlineUserClient>(
            (_, untilLogout) =>
            {
                var network = Client.Instance.NetworkClient!;
                untilLogout.Subscribe(() => network.OnOtherEntityCreated += BindEntity, () => network.OnOtherEntityCreated -= BindEntity);
                if (network.GetNetworkEntitiesOfType<AdvertClient>().FirstOrDefault() is { } existing)
                    bind(existing, untilLogout);

                void BindEntity(NetworkEntity entity)
                {
                    if (entity.Object.Get<AdvertClient>() is { } adverts)
                        bind(adverts, untilLogout);
                }
            }
        );
}
