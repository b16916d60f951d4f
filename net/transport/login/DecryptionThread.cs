using System.Collections.Concurrent;
using System.Diagnostics;
using System.Security.Cryptography;

namespace Tarvel;

/// <summary>
/// Decrypts logins on the thread pool, because each takes milliseconds. It uses a limited number of threads, and serves
/// the addresses in turn, so one sender of many logins delays only itself.
/// </summary>
internal sealed class DecryptionThread(RSAParameters privateKey, int maxWorkers)
{
    private static readonly Logger logger = Logging.GetLogger(typeof(DecryptionThread));

    private readonly Lock gate = new();
    private readonly List<DecryptionTask> waiting = [];
    private readonly ConcurrentQueue<DecryptionTask> completed = new();

    // A key object serves one thread at a time, and making one costs more than a decryption.
    private readonly ConcurrentBag<RSA> idleKeys = [];
    private int workers;
    private double totalDecryptionTime;
    private int totalDecrypts;

    public int WaitingCount
    {
        get
        {
            lock (gate)
                return waiting.Count;
        }
    }

    public void QueueDecryption(NetworkConnection connection, byte[] encryptedData)
    {
        lock (gate)
        {
            var rank = waiting.Count(task => task.connection.IpAddress == connection.IpAddress);
            var index = waiting.FindLastIndex(task => task.Rank <= rank) + 1;
            waiting.Insert(index, new DecryptionTask(connection, encryptedData, rank));
            if (workers == maxWorkers)
                return;
            workers++;
        }
        World.Current.Compute(DecryptAllWaiting);
    }

    /// <summary>Removes the login of a closed connection, unless its decryption has begun.</summary>
    public void Cancel(NetworkConnection connection)
    {
        lock (gate)
            waiting.RemoveAll(task => task.connection == connection);
    }

    /// <summary>Returns the next finished login, or null.</summary>
    public DecryptionTask? TakeCompleted() => completed.TryDequeue(out var task) ? task : null;

    private int DecryptAllWaiting()
    {
        var count = 0;
        for (; TakeWaiting() is { } task; count++)
        {
            try
            {
                task.DecryptedData = DoDecryption(task.encryptedData);
            }
            catch (Exception exception)
            {
                task.Error = exception.Message;
            }
            completed.Enqueue(task);
        }
        return count;
    }

    /// <summary>Returns the next login. Null ends the calling worker.</summary>
    private DecryptionTask? TakeWaiting()
    {
        lock (gate)
        {
            if (waiting is not [var next, ..])
            {
                workers--;
                return null;
            }
            waiting.RemoveAt(0);
            return next;
        }
    }

    private byte[] DoDecryption(byte[] encryptedData)
    {
        var start = Stopwatch.GetTimestamp();
        var rsaCrypto = idleKeys.TryTake(out var idle) ? idle : RSA.Create(privateKey);
        byte[] data;
        int length;
        try
        {
            data = LoginCrypto.Decrypt(rsaCrypto, encryptedData, out length);
        }
        finally
        {
            idleKeys.Add(rsaCrypto);
        }

        double averageMilliseconds;
        lock (gate)
        {
            totalDecryptionTime += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            totalDecrypts++;
            averageMilliseconds = totalDecryptionTime / totalDecrypts;
        }
        logger.Log($"Average decryption time: {averageMilliseconds}ms");
        return data[..length];
    }
}
