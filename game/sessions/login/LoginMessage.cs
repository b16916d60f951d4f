using Tarvel.Infrastructure;

/// <summary>
/// What a client sends to log in. The sign-in and the device details follow these fields, and are read after the access key is
/// checked.
/// </summary>
/// <param name="AccessKey">From the load balancer, or random without one. Only a rejoin may repeat that of an earlier login.</param>
/// <param name="ConflictChoices">The PUIDs of the profiles that the player chose to keep after an account conflict.</param>
public sealed record LoginMessage(
    string AccessKey,
    string? ClientVersion,
    string DeviceId,
    string DeviceKey,
    List<string> ConflictChoices,
    RuntimePlatform Platform,
    string ApplicationIdentifier,
    string SceneName,
    bool TrackingEnabled,
    string? AdvertisingIdentifier
)
{
    public static LoginMessage Read(NetworkReader reader) =>
        new(
            AccessKey: reader.ReadString(),
            ClientVersion: reader.ReadString(),
            DeviceId: reader.ReadString(),
            DeviceKey: reader.ReadString(),
            ConflictChoices: reader.ReadList<string>(),
            Platform: (RuntimePlatform)reader.ReadInt32(),
            ApplicationIdentifier: reader.ReadString(),
            SceneName: reader.ReadString(),
            TrackingEnabled: reader.ReadBoolean(),
            AdvertisingIdentifier: reader.ReadString()
        );

    /// <summary>Writes the whole payload, with the details of the device that this process runs on.</summary>
    public void Write(NetworkWriter writer, ThirdPartyAuthData thirdPartyAuthData)
    {
        WriteFields(writer);
        thirdPartyAuthData.Serialise(writer);
        new DeviceDetails().Serialize(writer);
    }

    /// <summary>Writes what <see cref="Read"/> reads.</summary>
    public void WriteFields(NetworkWriter writer)
    {
        writer.Write(AccessKey);
        writer.Write(ClientVersion);
        writer.Write(DeviceId);
        writer.Write(DeviceKey);
        writer.Write(ConflictChoices, NetworkTypeNameHandling.Auto);
        writer.Write((int)Platform);
        writer.Write(ApplicationIdentifier);
        writer.Write(SceneName);
        writer.Write(TrackingEnabled);
        writer.Write(AdvertisingIdentifier);
    }

    /// <summary>Leaves out the keys, because the text may be logged.</summary>
    public override string ToString() => $"Login of {DeviceId} with version {ClientVersion}";
}
