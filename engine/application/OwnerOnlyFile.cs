namespace Engine;

/// <summary>Keeps other users of the computer from reading files that hold keys or a player's data.</summary>
public static class OwnerOnlyFile
{
    internal const UnixFileMode Rights = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Creates an empty file if there is none, for a library that then opens it by its path.</summary>
    public static void EnsureExists(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = Rights;
        if (!File.Exists(path))
            new FileStream(path, options).Dispose();
    }

    /// <summary>Takes the rights of other users to an existing file away. Nothing happens where that is impossible.</summary>
    public static void Protect(string path)
    {
        if (OperatingSystem.IsWindows())
            return;
        try
        {
            if ((File.GetUnixFileMode(path) & ~Rights) != 0)
                File.SetUnixFileMode(path, Rights);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The file belongs to another user, or lies on a file system without rights, such as FAT.
        }
    }
}
