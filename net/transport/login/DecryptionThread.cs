using System.Diagnostics;
using System.Security.Cryptography;

namespace Tarvel;

/// <summary>A login that is being decrypted.</summary>
internal sealed record DecryptionTask(NetworkConnection connection, Task<byte[]> work)
{
    public bool IsDecryptionComplete() => work.IsCompleted;

    /// <summary>Throws when it could not be decrypted.</summary>
    public byte[] DecryptedData => work.GetAwaiter().GetResult();
}

/// <summary>Decrypts logins on the thread pool: each takes milliseconds, which a frame does not have.</summary>
internal sealed class DecryptionThread(RSAParameters privateKey)
{
    private static readonly Logger logger = Logging.GetLogger(typeof(DecryptionThread));

    private readonly Lock statistics = new();
    private double totalDecryptionTime;
    private int totalDecrypts;

    public DecryptionTask QueueDecryption(NetworkConnection connection, byte[] encryptedData) =>
        new(connection, World.Current.Compute(() => DoDecryption(encryptedData)));

    private byte[] DoDecryption(byte[] encryptedData)
    {
        var start = Stopwatch.GetTimestamp();
        using var rsaCrypto = RSA.Create(privateKey); // a key object serves one thread at a time
        var data = LoginCrypto.Decrypt(rsaCrypto, encryptedData);
        lock (statistics)
        {
            totalDecryptionTime += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            totalDecrypts++;
            logger.Log($"Average decryption time: {totalDecryptionTime / totalDecrypts}ms");
        }
        return data;
    }
}
