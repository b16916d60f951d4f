using System.Collections;
using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;

namespace GrayLog;

/// <summary>Builds GELF 1.1 messages. Subclasses deliver them.</summary>
public abstract class GrayLogClient(string clientIdentifier) : IDisposable
{
    // Kept, because a thread that logs may not belong to a world.
    private readonly Clock clock = World.Current.Clock;

    /// <summary>Sent as the "host" of every message.</summary>
    public string ClientIdentifier { get; set; } = clientIdentifier;

    /// <summary>Returns the bytes as a gzip stream.</summary>
    public static byte[] Compress(byte[] raw)
    {
        using var compressed = new MemoryStream();
        using (var gzip = new GZipStream(compressed, CompressionMode.Compress))
            gzip.Write(raw);
        return compressed.ToArray();
    }

    public static void MergeDictionary(IDictionary target, IDictionary source, string prefix)
    {
        foreach (DictionaryEntry entry in source)
            target[prefix + entry.Key] = entry.Value;
    }

    /// <param name="data">Extra fields: a string becomes "_data", a dictionary one field per entry, another sequence "_values".</param>
    public void Send(SyslogLevel level, string shortMessage, string? fullMessage = null, object? data = null)
    {
        var message = new OrderedDictionary<string, object?>
        {
            ["version"] = "1.1",
            ["host"] = ClientIdentifier,
            ["short_message"] = shortMessage,
        };
        if (!string.IsNullOrEmpty(fullMessage))
            message["full_message"] = fullMessage;
        message["timestamp"] = clock.UtcNow.ToUnixTimeMilliseconds() / 1000.0;
        message["level"] = (int)level;

        if (data is string text)
            message["_data"] = text;
        else if (data is IDictionary fields)
            MergeDictionary(message, fields, "_");
        else if (data is IEnumerable values)
            message["_values"] = values;

        InternallySendMessage(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(message)));
    }

    /// <summary>Sends an exception as an error, with the <see cref="Exception.Data"/> of it and its inner exceptions as extra fields.</summary>
    public void Send(Exception ex)
    {
        var data = new OrderedDictionary<object, object?>();
        for (var current = ex; current is not null; current = current.InnerException)
        {
            foreach (DictionaryEntry entry in current.Data)
                data.Add(entry.Key, entry.Value);
        }
        Send(SyslogLevel.Error, ex.Message, ex.ToString(), data);
    }

    public abstract void Dispose();

    protected abstract void InternallySendMessage(byte[] messageBody);
}
