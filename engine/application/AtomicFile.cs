namespace Engine;

/// <summary>Replaces files as a whole: whoever reads one, also after a crash in the middle, sees the old content or the new.</summary>
public static class AtomicFile
{
    private const string Unfinished = ".new";

    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // A name of its own for each writer, since several processes may save into one folder.
        var unfinished = $"{path}.{Guid.NewGuid():N}{Unfinished}";
        try
        {
            using (var file = File.Create(unfinished))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(unfinished, path, overwrite: true);
        }
        catch
        {
            File.Delete(unfinished);
            throw;
        }
    }

    /// <summary>Deletes what writers have left below a folder that were killed at work. One of the last hour may still be alive.</summary>
    public static void RemoveUnfinished(string folder, DateTimeOffset now)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*" + Unfinished, SearchOption.AllDirectories))
            if (File.GetLastWriteTimeUtc(file) < now.UtcDateTime.AddHours(-1))
                File.Delete(file);
    }
}
