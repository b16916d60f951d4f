/*
 * Turns subscriptions and notifications into JSON-RPC requests for four push networks. Initialise
 * builds the table of networks from the configuration and has to run first, because the other
 * methods look up the platform key and application name there. A message to a device carries the
 * payload of that device's network, while a message to a topic carries one payload for each
 * network that can show it. All requests leave through Send, which reduces the reply to a single
 * bool for the caller.
 */
using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.PushNotificationService;

namespace Tarvel.Infrastructure;

/// <summary>The JSON-RPC client of the <see cref="IPushNotificationsService"/>. Device tokens are never logged.</summary>
public sealed class NetworkPushNotificationService : NetworkServiceConnection, IPushNotificationsService
{
    public const int Version = 1;

    private const uint TimeoutSeconds = 30;

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkPushNotificationService));

    /// <summary>
    /// Empty until Initialise has run. Until then no recipient matches a network, so subscription
    /// changes answer false without a request, and topic messages carry no payloads.
    /// </summary>
    private PushNetwork[] networks = [];

    public void Initialise(ServerSystemConfig config) =>
        networks = [
            new(NotificationClientPlatform.FCM, "GCM", "Google Cloud Messaging", config.notificationsApplicationNameGcm),
            new(NotificationClientPlatform.ADM, "ADM", "Amazon Device Messaging", config.notificationsApplicationNameAdm),
            new(NotificationClientPlatform.APNS, "APNS", "Apple Push Notification Service", config.notificationsApplicationNameApns),
            new(
                NotificationClientPlatform.APNS_SANDBOX,
                "APNS_SANDBOX",
                "Apple Push Notification Service Sandbox",
                config.notificationsApplicationNameApnsSandbox
            ),
        ];

    public void SubscribeToTopic(NotificationRecipient recipient, string topic, OnSubscribedToTopic onComplete) =>
        ChangeSubscription("subscribeToTopic", recipient, topic, $"Error subscribing to topic {topic}", onComplete.Invoke);

    public void UnsubscribeFromTopic(NotificationRecipient recipient, string topic, OnUnsubscribedFromTopic onComplete) =>
        ChangeSubscription("unsubscribeFromTopic", recipient, topic, $"Error unsubscribing from topic {topic}", onComplete.Invoke);

    public void SendNotificationToDevice(
        NotificationRecipient recipient,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToDevice onComplete
    )
    {
        // The cast drops fractions of a second: 90.9 seconds is sent as 90, and anything below one
        // second as 0.
        var parameters = new JObject
        {
            ["defaultMessage"] = notification.DefaultMessageText,
            ["timeToLive"] = (int)timeToLive.TotalSeconds,
            ["deviceToken"] = recipient.DeviceToken,
        };
        // Without a connection or a matching network the platform fields are left out, and the
        // request still goes to Send, so that the answer takes the usual way back.
        if (IsConnected && FindNetwork(recipient) is { } network)
        {
            if (network.ApplicationName is null)
            {
                onComplete(false);
                logger.LogError($"{network.Title} application name is unconfigured.");
                // Going on to Send from here would lead to a second answer, and the interface
                // promises exactly one.
                return;
            }
            parameters["applicationName"] = network.ApplicationName;
            parameters["platform"] = network.Key;
            // The key serves twice: for FCM, "platform" is "GCM" and the payload sits under a
            // property that is also called "GCM".
            parameters[network.Key] = PushPayloads.Create(network.Platform, notification, collapseKey);
        }
        Send("sendNotificationToDevice", parameters, $"Error sending notification to device {recipient.Platform} : ***", onComplete.Invoke);
    }

    public void SendNotificationToTopic(
        string topic,
        Notification notification,
        TimeSpan timeToLive,
        string? collapseKey,
        OnSendNotificationToTopic onComplete
    )
    {
        var parameters = new JObject
        {
            ["topic"] = topic,
            ["defaultMessage"] = notification.DefaultMessageText,
            ["timeToLive"] = (int)timeToLive.TotalSeconds,
        };
        foreach (var network in networks)
        {
            // Apple networks need the iOS display and the others the Android one. A notification
            // with only an Android display thus gets no Apple payloads, and gets the others only
            // where an application name is configured.
            var hasDisplay = network.Platform.IsApple()
                ? notification.NotificationDisplayIOS is not null
                : notification.NotificationDisplayAndroid is not null;
            if (!hasDisplay || network.ApplicationName is null)
                continue;
            var payload = PushPayloads.Create(network.Platform, notification, collapseKey);
            parameters[network.Key] = new JObject { ["applicationName"] = network.ApplicationName, ["data"] = payload };
        }
        // If every network was skipped, the request still goes out with just the topic, default
        // message and time to live.
        Send("sendNotificationToTopic", parameters, $"Error sending notification to topic {topic}", onComplete.Invoke);
    }

    private PushNetwork? FindNetwork(NotificationRecipient recipient) =>
        Array.Find(networks, network => network.Platform == recipient.Platform);

    private void ChangeSubscription(string method, NotificationRecipient recipient, string topic, string errorText, Action<bool> onComplete)
    {
        // Platform and application name both come from the network entry, so without one the
        // answer is false and no request is made.
        if (FindNetwork(recipient) is not { } network)
        {
            onComplete(false);
            return;
        }
        var parameters = new JObject
        {
            ["topic"] = topic,
            ["platform"] = network.Key,
            ["applicationName"] = network.ApplicationName,
            ["deviceToken"] = recipient.DeviceToken,
        };
        Send(method, parameters, errorText, onComplete);
    }

    private void Send(string method, JObject parameters, string errorText, Action<bool> onComplete)
    {
        var request = new RpcRequest(method, Version, parameters)
        {
            TimeoutSeconds = TimeoutSeconds,
            DescribeError = error => $"{errorText}. Code: {error.code}, message: {error.message}",
        };
        // Success is whatever the backend put in "success", so a reply that arrives can still mean
        // false. The second function maps a failed request to false as well, so callers cannot
        // tell the two apart, and the error text is the place to look for the cause.
        Request(request, static result => (bool)result["success"]!, static _ => false, onComplete);
    }

    /// <param name="Key">Names the network in requests.</param>
    /// <param name="ApplicationName">Null if it is not configured.</param>
    private sealed record PushNetwork(NotificationClientPlatform Platform, string Key, string Title, string? ApplicationName);
}
