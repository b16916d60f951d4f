namespace Tarvel.Infrastructure;

/// <summary>Reports player events to the platform's marketing-attribution library, if it has one. Its failures never reach the game.</summary>
public sealed class AttributionIntegration : MonoSingleton<AttributionIntegration>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AttributionIntegration));

    private IAttributionClient? client;

    public void Connect(string? apiKey)
    {
        if (client is not null)
            throw new InvalidOperationException("The attribution integration is already connected");
        Try(
            "connect",
            () =>
            {
                client = DevicePlatform.Current.CreateAttributionClient(apiKey);
                client?.Connect();
            }
        );
    }

    /// <summary>Does nothing before <see cref="Connect"/>.</summary>
    public void SendEvent(string eventName, int? eventValue = null) =>
        Try($"send event {eventName}", () => client?.SendEvent(eventName, eventValue?.ToString()));

    protected override void OnApplicationPaused(bool paused)
    {
        if (!paused)
            Try("reconnect", () => client?.Connect());
    }

    private static void Try(string operation, Action call)
    {
        try
        {
            call();
        }
        catch (Exception exception)
        {
            logger.Log($"Failed to {operation}: {exception.Message}");
        }
    }
}
