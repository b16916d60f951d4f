internal static class Folders
{
    /// <summary>Where this system keeps data of its users' programs, or null for a user who has no such place.</summary>
    public static string? Persistent =>
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify)
            is { Length: > 0 } folder
            ? Path.Combine(folder, "duskmire")
            : null;
}
