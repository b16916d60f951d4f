using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Writes a <see cref="Notification"/> in the form of each push network.</summary>
internal static class PushPayloads
{
    public static JObject Create(NotificationClientPlatform platform, Notification notification, string? collapseKey)
    {
        if (platform.IsApple())
            return CreateApplePayload(notification);

        var data = new JObject();
        data.SetAll(notification.UserInfo);
        data.SetAll(notification.NotificationDisplayAndroid?.DisplayInfo);
        var payload = new JObject { ["data"] = data };
        if (platform == NotificationClientPlatform.ADM)
        {
            payload.SetUnlessNull("consolidationKey", collapseKey);
            return payload;
        }
        payload.SetUnlessNull("collapse_key", collapseKey);
        payload["priority"] = notification.Priority.ToGCMPriority();
        return payload;
    }

    public static bool IsApple(this NotificationClientPlatform platform) =>
        platform is NotificationClientPlatform.APNS or NotificationClientPlatform.APNS_SANDBOX;

    private static JObject CreateApplePayload(Notification notification)
    {
        var display = notification.NotificationDisplayIOS ?? new NotificationDisplayIOS(notification.DefaultMessageText);
        var alert = new JObject();
        alert.SetUnlessNull("title", display.AlertTitle);
        alert["body"] = display.AlertBody;
        alert.SetUnlessNull("launch-image", display.AlertLaunchImage);

        var aps = new JObject();
        if (display.ApplicationIconBadgeNumber is { } badge)
            aps["badge"] = badge;
        aps.SetUnlessNull("sound", display.UseDefaultSystemSound ? "default" : display.SoundName);
        if (notification.UserInfo.Count > 0)
            aps["content-available"] = 1;
        aps["alert"] = alert;
        aps["priority"] = notification.Priority.ToAPNSPriority();

        var payload = new JObject { ["aps"] = aps };
        payload.SetAll(notification.UserInfo);
        return payload;
    }

    private static void SetAll(this JObject json, IEnumerable<KeyValuePair<string, string>>? members)
    {
        foreach (var (key, value) in members ?? [])
            json[key] = value;
    }

    private static void SetUnlessNull(this JObject json, string key, string? value)
    {
        if (value is not null)
            json[key] = value;
    }
}
