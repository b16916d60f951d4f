namespace Tarvel.Infrastructure;

/// <summary>The push network of a device. 0 is not a platform.</summary>
public enum NotificationClientPlatform
{
    FCM = 1,
    APNS = 2,
    ADM = 3,
    APNS_SANDBOX = 4,
}

/// <summary>A device that can receive push notifications.</summary>
public sealed class NotificationRecipient : NetworkSerialisable, IEquatable<NotificationRecipient>
{
    public NotificationRecipient() { }

    public NotificationRecipient(NotificationClientPlatform platform, string? deviceToken)
    {
        Platform = platform;
        DeviceToken = deviceToken;
    }

    public NotificationClientPlatform Platform { get; private set; }

    /// <summary>Issued to the device by its push network.</summary>
    public string? DeviceToken { get; private set; }

    public static bool operator ==(NotificationRecipient? left, NotificationRecipient? right) => Equals(left, right);

    public static bool operator !=(NotificationRecipient? left, NotificationRecipient? right) => !Equals(left, right);

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((int)Platform);
        writer.Write(DeviceToken);
    }

    public void Deserialise(NetworkReader reader)
    {
        Platform = (NotificationClientPlatform)reader.ReadInt32();
        DeviceToken = reader.ReadString();
    }

    public bool Equals(NotificationRecipient? other) => other is not null && Platform == other.Platform && DeviceToken == other.DeviceToken;

    public override bool Equals(object? obj) => Equals(obj as NotificationRecipient);

    public override int GetHashCode() => unchecked((int)Platform * 397) ^ (DeviceToken?.GetHashCode() ?? 0);
}
