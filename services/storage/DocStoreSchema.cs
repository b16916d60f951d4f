namespace Tarvel.Infrastructure;

/// <summary>The tables and indexes of one embedded database. They are declared before the database is opened.</summary>
public sealed class DocStoreSchema
{
    private readonly Dictionary<string, TableLayout> tables = [];
    private readonly List<string> indexStatements = [];

    /// <summary>
    /// Lets a write return before it is on the disk. A power cut can then undo the last writes, but leaves the database intact.
    /// A crash of the process loses nothing.
    /// </summary>
    public bool MayLoseLastWrites { get; set; }

    internal IEnumerable<TableLayout> Tables => tables.Values;

    /// <summary>SQL that creates the indexes that the database file lacks.</summary>
    internal IReadOnlyList<string> IndexStatements => indexStatements;

    /// <summary>
    /// Declares a table with one column for each public field of <typeparamref name="T"/>. A table in an existing file gains the
    /// columns that it lacks. Its key fields cannot change.
    /// </summary>
    /// <remarks>A field is a string, bool, int, long, double or enumeration.</remarks>
    public void EnsureTable<T>(string tableName, params string[] keyFields)
        where T : class, new() => tables.Add(tableName, new TableLayout(tableName, typeof(T), keyFields));

    public void EnsureIndex(string tableName, bool isUnique, params string[] fields) =>
        indexStatements.Add(LayoutOf(tableName).CreateIndexSql(isUnique, fields));

    internal TableLayout LayoutOf(string tableName) =>
        tables.GetValueOrDefault(tableName) ?? throw new ArgumentException($"No table named '{tableName}' was declared");
}
