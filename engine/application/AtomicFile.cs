namespace Engine;

/// <summary>Replaces files atomically: a reader sees the old content or the new, even after a crash during the write.</summary>
public static class AtomicFile
{
    private const string Unfinished = ".new";

    public static void Write(string path, string text, bool ownerOnly = false) =>
        Write(path, System.Text.Encoding.UTF8.GetBytes(text), ownerOnly);

    /// <param name="ownerOnly">Whether other users may not read the file. For keys.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool ownerOnly = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // Each writer uses a unique temporary name, because several processes may save into one folder.
        var unfinished = $"{path}.{Guid.NewGuid():N}{Unfinished}";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (ownerOnly && !OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnerOnlyFile.Rights;
        try
        {
            using (var file = new FileStream(unfinished, options))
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

    /// <summary>
    /// Deletes the temporary files that killed writers left below a folder. Those of the last hour may be in use and are kept.
    /// </summary>
    public static void RemoveUnfinished(string folder, DateTimeOffset now)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*" + Unfinished, SearchOption.AllDirectories))
            if (File.GetLastWriteTimeUtc(file) < now.UtcDateTime.AddHours(-1))
                File.Delete(file);
    }
}
