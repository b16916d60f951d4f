using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>
/// An open SQLite database in write-ahead-log mode. Get one from <see cref="DocStoreProvider"/>. Main thread only.
/// Errors of the disk are thrown as <see cref="SqliteException"/>.
/// </summary>
public sealed class DocStoreDatabase : IDisposable
{
    private readonly SqliteConnection connection;
    private readonly DocStoreSchema schema;
    private readonly Dictionary<string, SqliteCommand> preparedCommands = [];

    internal DocStoreDatabase(string path, DocStoreSchema schema, bool flushToDisk)
    {
        this.schema = schema;
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            connection.Open();
            var flushMode = schema.MayLoseLastWrites ? "NORMAL" : "FULL";
            Execute($"PRAGMA synchronous = {(flushToDisk ? flushMode : "OFF")}");
            Execute("PRAGMA journal_mode = WAL");
            InTransaction(CreateWhatIsMissing);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public bool IsClosed { get; private set; }

    private bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0;

    /// <summary>A table that the <see cref="DocStoreSchema"/> declares.</summary>
    public DocStoreTable<T> Table<T>(string tableName)
        where T : class, new()
    {
        var layout = schema.LayoutOf(tableName);
        if (layout.RecordType != typeof(T))
            throw new ArgumentException($"Table '{tableName}' holds {layout.RecordType.Name}, not {typeof(T).Name}");
        return new DocStoreTable<T>(this, layout);
    }

    /// <summary>Stores all writes of <paramref name="work"/>, or none if it throws. A nested call joins the outer transaction.</summary>
    public void InTransaction(Action work)
    {
        if (IsInTransaction)
        {
            work();
            return;
        }

        Execute("BEGIN IMMEDIATE");
        try
        {
            work();
            Execute("COMMIT");
        }
        catch
        {
            // After some errors, a full disk for example, SQLite has rolled back already.
            if (IsInTransaction)
                Execute("ROLLBACK");
            throw;
        }
    }

    /// <summary>Lets the file grow no further, as on a full disk, or lifts that limit.</summary>
    internal void SimulateFullDisk(bool isFull) => Execute($"PRAGMA max_page_count = {(isFull ? 1 : int.MaxValue)}");

    public void Dispose()
    {
        IsClosed = true;
        foreach (var command in preparedCommands.Values)
            command.Dispose();
        preparedCommands.Clear();
        connection.Dispose();
    }

    internal int Execute(string sql, params ReadOnlySpan<object?> arguments) => Prepare(sql, arguments).ExecuteNonQuery();

    internal SqliteCommand Prepare(string sql, ReadOnlySpan<object?> arguments)
    {
        if (!preparedCommands.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            preparedCommands.Add(sql, command);
        }

        command.Parameters.Clear();
        for (var i = 0; i < arguments.Length; i++)
            command.Parameters.AddWithValue(TableLayout.ParameterName(i), arguments[i] ?? DBNull.Value);
        return command;
    }

    private void CreateWhatIsMissing()
    {
        foreach (var table in schema.Tables)
        {
            Execute(table.CreateSql);
            AddMissingColumns(table);
        }
        foreach (var statement in schema.IndexStatements)
            Execute(statement);
    }

    /// <summary>Extends a table that was created before its record type gained fields. Its rows get the fields' defaults.</summary>
    private void AddMissingColumns(TableLayout table)
    {
        var columnNames = new List<string>();
        using (var rows = Prepare("SELECT name FROM pragma_table_info($1)", [table.Name]).ExecuteReader())
        {
            while (rows.Read())
                columnNames.Add(rows.GetString(0));
        }

        var newRecord = Activator.CreateInstance(table.RecordType);
        foreach (var field in table.FieldsWithoutColumn(columnNames))
        {
            Execute(table.AddColumnSql(field));
            // Queries compare with the stored value: null would be neither true nor false.
            if (field.GetValue(newRecord) is { } defaultValue)
                Execute(table.FillColumnSql(field), defaultValue);
        }
    }
}
