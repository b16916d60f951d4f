using System.Text;
using System.Text.RegularExpressions;

/// <summary>
/// Stores messages as one line each, in a file for each topic. Only the owner can read them, because they name players' devices.
/// Any thread may call it.
/// </summary>
public sealed partial class TopicFiles
{
    private const int MaxTopics = 32;
    private const long MaxFileBytes = 64 << 20;

    private readonly string folder;
    private readonly Lock gate = new();
    private readonly HashSet<string> topics = [];
    private bool isClosed;

    public TopicFiles(string folder)
    {
        this.folder = folder;

        // Earlier versions let every user read them.
        foreach (var file in Directory.CreateDirectory(folder).EnumerateFiles())
            OwnerOnlyFile.Protect(file.FullName);
    }

    /// <summary>Returns the messages in a topic's current file.</summary>
    public string[] ReadLines(string topic)
    {
        lock (gate)
            return File.Exists(PathOf(topic)) ? File.ReadAllLines(PathOf(topic)) : [];
    }

    /// <summary>Waits for a message that is being written, and refuses those that follow.</summary>
    public void Close()
    {
        lock (gate)
            isClosed = true;
    }

    /// <summary>Appends a message. Returns false if the topic is no plain name, or is one too many.</summary>
    public bool TryAppend(string topic, ReadOnlySpan<byte> message)
    {
        if (!TopicPattern().IsMatch(topic))
            return false;
        var line = Encoding.UTF8.GetString(message).ReplaceLineEndings(" ") + "\n";

        lock (gate)
        {
            if (isClosed || (topics.Count >= MaxTopics && !topics.Contains(topic)))
                return false;
            topics.Add(topic);

            // Senders are not authenticated, so a topic never takes more than two files' worth of disk.
            var path = PathOf(topic);
            if (new FileInfo(path) is { Exists: true, Length: > MaxFileBytes })
                File.Move(path, path + ".old", overwrite: true);
            Directory.CreateDirectory(folder);
            OwnerOnlyFile.EnsureExists(path);
            File.AppendAllText(path, line);
            return true;
        }
    }

    private string PathOf(string topic) => Path.Combine(folder, topic + ".jsonl");

    [GeneratedRegex(@"\A[A-Za-z0-9_][A-Za-z0-9_.-]{0,99}\z")]
    private static partial Regex TopicPattern();
}
