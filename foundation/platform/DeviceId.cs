namespace Tarvel;

/// <summary>
/// The identity of this device: a random id and key for each slot, created on first use and stored in the preferences. The id may
/// be shown. The key authenticates the device, and must never be logged.
/// </summary>
public static class DeviceId
{
    private const string DEVICE_ID_PREF_PREFIX = "deviceID_";
    private const string DEVICE_KEY_PREF_PREFIX = "deviceKey_";
    private static readonly Logger logger = Logging.GetLogger(typeof(DeviceId));

    /// <param name="forceRandomGuid">Makes a new id for this call and keeps nothing.</param>
    public static string GetDeviceId(int clientId, bool forceRandomGuid = false)
    {
        if (forceRandomGuid)
            return NewGuid();
        var id = GetOrCreate(DEVICE_ID_PREF_PREFIX + clientId, out var isNew);
        if (isNew)
            logger.Log($"Created new device ID: {id}");
        logger.Log($"Using device ID: {id}");
        return id;
    }

    public static string GetDeviceKey(int clientId)
    {
        var key = GetOrCreate(DEVICE_KEY_PREF_PREFIX + clientId, out var isNew);
        if (isNew)
            logger.Log("Created new device key");
        logger.Log("Using stored device key");
        return key;
    }

    private static string GetOrCreate(string name, out bool isNew)
    {
        var preferences = World.Current.Application.Preferences;
        var value = preferences.GetText(name);
        isNew = value.Length == 0;
        if (!isNew)
            return value;
        value = NewGuid();
        preferences.Set(name, value);
        preferences.Save();
        return value;
    }

    private static string NewGuid() => Guid.NewGuid().ToString("D");
}
