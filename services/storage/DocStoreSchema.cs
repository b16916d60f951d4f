namespace Tarvel.Infrastructure;

/// <summary>The tables and indexes of one embedded database. They are declared before the database is opened.</summary>
public sealed class DocStoreSchema
{
    private readonly Dictionary<string, TableLayout> tables = [];
    private readonly List<string> statements = [];

    /// <summary>
    /// Lets a write return before it is on the disk. A power cut can then undo the last writes, but leaves the database intact.
    /// A crash of the process loses nothing.
    /// </summary>
    public bool MayLoseLastWrites { get; set; }

    /// <summary>SQL that creates whatever the database file lacks.</summary>
    internal IReadOnlyList<string> Statements => statements;

    /// <summary>Declares a table with one column for each public field of <typeparamref name="T"/>.</summary>
    /// <remarks>A field is a string, bool, int, long, double or enumeration.</remarks>
    public void EnsureTable<T>(string tableName, params string[] keyFields)
        where T : class, new()
    {
        var layout = new TableLayout(tableName, typeof(T), keyFields);
        tables.Add(tableName, layout);
        statements.Add(layout.CreateSql);
    }

    public void EnsureIndex(string tableName, bool isUnique, params string[] fields) =>
        statements.Add(LayoutOf(tableName).CreateIndexSql(isUnique, fields));

    internal TableLayout LayoutOf(string tableName) =>
        tables.GetValueOrDefault(tableName) ?? throw new ArgumentException($"No table named '{tableName}' was declared");
}
