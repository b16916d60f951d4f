namespace Tarvel.Infrastructure;

/// <summary>How an Apple device shows a <see cref="Notification"/>.</summary>
public sealed class NotificationDisplayIOS(string? alertBody)
{
    public string? AlertTitle { get; set; }

    public string? AlertBody { get; set; } = alertBody;

    public string? AlertAction { get; set; }

    public string? AlertLaunchImage { get; set; }

    public int? ApplicationIconBadgeNumber { get; set; }

    /// <summary>Takes precedence over <see cref="SoundName"/>.</summary>
    public bool UseDefaultSystemSound { get; set; }

    public string? SoundName { get; set; }
}
