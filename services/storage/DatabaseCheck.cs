using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>Looks for damage in the databases of a data folder, before a server stores players' progress in them.</summary>
public static class DatabaseCheck
{
    private const string Sound = "ok";

    /// <summary>Checks every database. If one is damaged, fails the application with the file's name, and returns false.</summary>
    public static bool Run(Application application)
    {
        var folder = Path.Combine(application.PersistentFolder!, DocStoreProvider.FolderName);
        foreach (var path in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.db") : [])
        {
            if (FindDamage(path) is not { } damage)
                continue;
            application.Fail($"The database {path} is damaged ({damage}). Restore it from a backup, as docs/running.md describes.");
            return false;
        }
        return true;
    }

    private static string? FindDamage(string path)
    {
        var source = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
        using var connection = new SqliteConnection(source.ToString());
        try
        {
            connection.Open();
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA integrity_check(1)";
            return check.ExecuteScalar() is string result && result != Sound ? result.ReplaceLineEndings(" ") : null;
        }
        catch (SqliteException exception)
        {
            return exception.Message;
        }
    }
}
