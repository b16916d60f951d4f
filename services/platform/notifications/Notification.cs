namespace Tarvel.Infrastructure;

public enum NotificationPriority
{
    Normal,
    High,
}

/// <summary>A push notification to send, or a local one to show.</summary>
/// <param name="UserInfo">Data for the game that is delivered with the notification. May be empty.</param>
public sealed record Notification(
    string DefaultMessageText,
    NotificationDisplayIOS? NotificationDisplayIOS,
    NotificationDisplayAndroid? NotificationDisplayAndroid,
    IReadOnlyDictionary<string, string> UserInfo,
    NotificationPriority Priority
)
{
    /// <summary>The start of every key that the device's notification plug-in reads: its package name and "extras.".</summary>
    public const string ExtrasPrefix = "com.tarvel.notifications.extras.";

    public const string ExtraNotificationId = ExtrasPrefix + "NOTIFICATION_ID";
}
