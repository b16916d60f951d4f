namespace Tarvel.Infrastructure;

public static class AmqpExchangeSubscriptionExt
{
    /// <summary>Time for a new binding to reach the other nodes of a broker cluster.</summary>
    private const float SettleSeconds = 0.5f;

    /// <summary>Reports once whether others can reach the subscription: false if the broker is lost or the wait is cancelled.</summary>
    public static void WaitForSubscription(this AmqpExchangeSubscription subscription, Action<bool> onComplete, Func<bool>? cancel = null)
    {
        var client = NetworkServices.Instance.LocalRabbitMQCluster!;
        Async.Instance.Run(Steps());

        bool HasFailed() => !client.IsConnected || cancel?.Invoke() == true;

        IEnumerator<Wait?> Steps()
        {
            while (subscription.ConsumerTag is null && !HasFailed())
                yield return null;
            if (!HasFailed())
                yield return Wait.RealSeconds(SettleSeconds);
            onComplete(!HasFailed());
        }
    }
}
