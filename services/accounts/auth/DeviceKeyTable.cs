using System.Security.Cryptography;
using System.Text;

namespace Tarvel.Infrastructure;

/// <summary>Remembers a hash of the key with which each device first logged in.</summary>
public static class DeviceKeyTable
{
    /// <summary>
    /// An id is a GUID of 36 characters. The databases keep it in some twenty places, so an account with one of 4,000 takes 100 KB.
    /// </summary>
    public const int MaxIdLength = 64;

    private const string TableName = "Device";

    /// <summary>Returns whether the key is the device's. The first key that a device presents becomes its key.</summary>
    public static bool VerifyOrRegister(string? deviceId, string? deviceKey)
    {
        if (string.IsNullOrEmpty(deviceId) || string.IsNullOrEmpty(deviceKey) || deviceId.Length > MaxIdLength)
            return false;

        // A fast hash is enough: keys are random GUIDs, not passwords that could be guessed.
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(deviceKey));
        var devices = DocStoreProvider.Instance.GetOrCreateDatabase("auth", InitialiseLocalDb).Table<DeviceRecord>(TableName);
        return devices.Get(deviceId) is { } known
            ? CryptographicOperations.FixedTimeEquals(hash, Convert.FromHexString(known.keyHash))
            : devices.Insert(new DeviceRecord { deviceId = deviceId, keyHash = Convert.ToHexString(hash) });
    }

    private static void InitialiseLocalDb(DocStoreSchema schema) =>
        schema.EnsureTable<DeviceRecord>(TableName, nameof(DeviceRecord.deviceId));

    private sealed class DeviceRecord
    {
        public string deviceId = "";
        public string keyHash = "";
    }
}
