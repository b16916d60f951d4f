using System.Diagnostics.CodeAnalysis;
using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>Opens the embedded databases in the persistent data folder, one for each group name, and keeps them open until the world ends.</summary>
public sealed class DocStoreProvider
{
    /// <summary>The folder of all databases, inside the persistent data folder.</summary>
    internal const string FolderName = "databases";

    private static readonly Logger logger = Logging.GetLogger(typeof(DocStoreProvider));

    private readonly Dictionary<string, LocalDatabase> databases = [];

    public DocStoreProvider() =>
        World.Current.Add(new SceneObject(nameof(DocStoreProvider)) { SurvivesSceneChange = true, Components = [new Closer(this)] });

    public static DocStoreProvider Instance => World.Current.Get<DocStoreProvider>();

    /// <summary>Whether a write waits for the disk, so that it survives a power cut. Tests turn it off before they open a database.</summary>
    public bool FlushToDisk { get; set; } = true;

    /// <summary>The number by which a group's files are found again in a later run.</summary>
    public static uint AddressOf(string databaseGroup) => unchecked((uint)StringHash.Of(databaseGroup));

    /// <summary>Returns false if there is no persistent data folder.</summary>
    /// <param name="initialiseAction">Declares tables and indexes. Runs only at the first call for a group.</param>
    public bool TryGetOrCreateDatabase(
        [NotNullWhen(true)] out DocStoreDatabase? openedDb,
        string databaseGroup,
        Action<DocStoreSchema>? initialiseAction
    )
    {
        openedDb = null;
        if (!databases.TryGetValue(databaseGroup, out var database))
        {
            if (PathOf(databaseGroup) is not { } path)
            {
                logger.LogError($"Cannot create the database {databaseGroup}: the persistent data path is invalid");
                return false;
            }
            database = new LocalDatabase(path);
            initialiseAction?.Invoke(database.Schema);
            databases.Add(databaseGroup, database);
        }

        if (database.Handle is not { IsClosed: false })
        {
            PrepareFile(database.FilePath);
            database.Handle = Open(database);
            logger.Log($"Opened DB connection to {databaseGroup} Db Id: {AddressOf(databaseGroup)}");
        }
        openedDb = database.Handle;
        return true;
    }

    /// <summary>Like <see cref="TryGetOrCreateDatabase"/>, but throws if there is no persistent data folder.</summary>
    public DocStoreDatabase GetOrCreateDatabase(string databaseGroup, Action<DocStoreSchema>? initialiseAction) =>
        TryGetOrCreateDatabase(out var db, databaseGroup, initialiseAction)
            ? db
            : throw new IOException($"The database {databaseGroup} is not available");

    /// <summary>Closes a group's database and deletes its files.</summary>
    public void ClearState(string databaseGroup)
    {
        if (databases.Remove(databaseGroup, out var database))
            CloseDatabase(databaseGroup, database);
        if (PathOf(databaseGroup) is not { } path || !File.Exists(path))
            return;
        foreach (var suffix in (string[])["", "-wal", "-shm"])
            File.Delete(path + suffix);
    }

    /// <summary>Deletes every database that this world has opened.</summary>
    public void ClearStateAll()
    {
        foreach (var group in databases.Keys.ToArray())
            ClearState(group);
    }

    private static string? PathOf(string databaseGroup) =>
        World.Current.Application.PersistentFolder is { Length: > 0 } folder
            ? Path.Combine(folder, FolderName, $"{AddressOf(databaseGroup)}.db")
            : null;

    /// <summary>SQLite gives the files beside a database the rights of the database, so they are set before it is opened.</summary>
    private static void PrepareFile(string path)
    {
        var folder = Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        foreach (var file in folder.EnumerateFiles())
            OwnerOnlyFile.Protect(file.FullName);
        OwnerOnlyFile.EnsureExists(path);
    }

    private DocStoreDatabase Open(LocalDatabase database)
    {
        try
        {
            return new DocStoreDatabase(database.FilePath, database.Schema, FlushToDisk);
        }
        catch (SqliteException exception)
        {
            // SQLite's messages do not name the file. Once is enough, because some callers try again for every player.
            if (!database.HasFailed)
                logger.LogError($"The database {database.FilePath} cannot be opened: {exception.Message}");
            database.HasFailed = true;
            throw;
        }
    }

    private static void CloseDatabase(string databaseName, LocalDatabase localDb)
    {
        localDb.Handle?.Dispose();
        localDb.Handle = null;
        logger.Log($"Closed DB connection to {databaseName}");
    }

    private sealed class LocalDatabase(string filePath)
    {
        public string FilePath => filePath;

        public DocStoreSchema Schema { get; } = new();

        public DocStoreDatabase? Handle { get; set; }

        public bool HasFailed { get; set; }
    }

    private sealed class Closer(DocStoreProvider provider) : Component
    {
        protected override void OnDestroyed()
        {
            foreach (var (group, database) in provider.databases)
                CloseDatabase(group, database);
        }
    }
}
