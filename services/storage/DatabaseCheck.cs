using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>Looks for databases of a data folder that are damaged or cannot be opened.</summary>
public static class DatabaseCheck
{
    private const string Sound = "ok";
    private const int DamagedImage = 11;
    private const int NoDatabase = 26;

    /// <summary>Checks every database. If one cannot be used, fails the application with the file's name, and returns false.</summary>
    public static bool Run(Application application)
    {
        if (FindProblem(application) is not { } problem)
            return true;
        application.Fail(
            problem.IsDamaged
                ? $"The database {problem.Path} is damaged ({problem.Reason}). Restore it from a backup, as docs/running.md describes."
                : $"The database {problem.Path} cannot be used ({problem.Reason}). Is the disk full?"
        );
        return false;
    }

    /// <summary>Returns the first database that cannot be used, or null. It reads all files: a second for each gigabyte.</summary>
    public static Problem? FindProblem(Application application)
    {
        var folder = Path.Combine(application.PersistentFolder!, DocStoreProvider.FolderName);
        return Directory.Exists(folder)
            ? Directory.GetFiles(folder, "*.db").Select(Check).FirstOrDefault(static found => found is not null)
            : null;
    }

    private static Problem? Check(string path)
    {
        var source = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
        using var connection = new SqliteConnection(source.ToString());
        try
        {
            connection.Open();
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA integrity_check(1)";
            return check.ExecuteScalar() is string result && result != Sound
                ? new Problem(path, result.ReplaceLineEndings(" "), IsDamaged: true)
                : null;
        }
        catch (SqliteException exception)
        {
            return new Problem(path, exception.Message, IsDamaged: exception.SqliteErrorCode is DamagedImage or NoDatabase);
        }
    }

    /// <param name="IsDamaged">False if the file cannot even be opened, on a full disk for example.</param>
    public sealed record Problem(string Path, string Reason, bool IsDamaged);
}
