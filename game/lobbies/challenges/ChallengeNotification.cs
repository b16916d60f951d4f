using System.Globalization;
using Tarvel.Infrastructure;

/// <summary>A challenge as a push notification, for a friend who is not online.</summary>
/// <param name="Puid">Of the challenger.</param>
/// <param name="RequestTime">In UTC.</param>
public sealed record ChallengeNotification(string Puid, DisplayName DisplayName, LobbyId LobbyId, DateTime RequestTime)
{
    public const string Type = "challenge";
    public const int Version = 1;

    public static readonly TimeSpan TimeToLive = TimeSpan.FromMinutes(1);

    private static readonly Color32 Colour = new(0, 169, 217, 255);

    /// <summary>Reads what a device has received. Throws if a member is malformed, or if one other than the time is missing.</summary>
    public static ChallengeNotification FromData(IReadOnlyDictionary<string, string> data) =>
        new(
            data["puid"],
            new DisplayName(data["displayNameBase"], int.Parse(data["displayNameSeqId"], CultureInfo.InvariantCulture)),
            new LobbyId(data["lobbyId"]),
            DateTimeExt.FromTimestampMS(long.Parse(data.GetValueOrDefault("requestTime", "0"), CultureInfo.InvariantCulture))
        );

    public Notification ToNotification()
    {
        var text = $"{DisplayName.BaseName} has challenged you to a match!";
        var ios = new NotificationDisplayIOS(text) { AlertAction = "Play!", UseDefaultSystemSound = true };
        var defaults = NotificationAndroidDisplayDefaults.Sound | NotificationAndroidDisplayDefaults.Vibrate;
        var android = new NotificationDisplayAndroid("Duskmire", text, "duskmire_notification", defaults) { Colour = Colour };
        android.SetLed(Colour, onMs: 200, offMs: 200);
        var data = new Dictionary<string, string>
        {
            [NotificationsManagerClient.TypeKey] = Type,
            [NotificationsManagerClient.VersionKey] = Version.ToString(CultureInfo.InvariantCulture),
            ["lobbyId"] = LobbyId.id!,
            ["displayNameBase"] = DisplayName.BaseName!,
            ["displayNameSeqId"] = DisplayName.SequenceId.ToString(CultureInfo.InvariantCulture),
            ["puid"] = Puid,
            ["requestTime"] = RequestTime.ToTimestampMS().ToString(CultureInfo.InvariantCulture),
        };
        return new Notification(text, ios, android, data, NotificationPriority.High);
    }
}
