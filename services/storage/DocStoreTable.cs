using System.Diagnostics.CodeAnalysis;
using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>Typed access to one table of a <see cref="DocStoreDatabase"/>. Records are copies: store a changed one with <see cref="Replace"/>.</summary>
public readonly struct DocStoreTable<T>
    where T : class, new()
{
    private const int ConstraintViolation = 19;

    private readonly DocStoreDatabase database;
    private readonly TableLayout layout;

    internal DocStoreTable(DocStoreDatabase database, TableLayout layout)
    {
        this.database = database;
        this.layout = layout;
    }

    /// <summary>The record with this key, or null. The values come in the order of the declared key fields.</summary>
    public T? Get(params ReadOnlySpan<object?> key) => Read(layout.WhereKey, key).FirstOrDefault();

    /// <summary>Every record, in key order.</summary>
    public List<T> All() => Read(layout.OrderByKey, []);

    /// <summary>The records whose fields equal the given values, in key order.</summary>
    public List<T> Where(params (string Field, object? Value)[] conditions)
    {
        var where = layout.WhereEqual(conditions.Select(condition => condition.Field));
        return Read(where + layout.OrderByKey, Array.ConvertAll(conditions, condition => condition.Value));
    }

    /// <summary>A query for ranges and orders: <c>Select("WHERE score > $1 ORDER BY score LIMIT $2", 10, 50)</c>.</summary>
    public List<T> Select([ConstantExpected] string clauses, params ReadOnlySpan<object?> arguments) => Read(clauses, arguments);

    /// <summary>The number of records that match clauses like those of <see cref="Select"/>.</summary>
    public int Count([ConstantExpected] string clauses = "", params ReadOnlySpan<object?> arguments) =>
        (int)(long)database.Prepare(layout.CountSql + clauses, arguments).ExecuteScalar()!;

    /// <summary>Adds a record. Returns false if its key, or its value in a unique index, is taken.</summary>
    public bool Insert(T record) => TryWrite(layout.InsertSql, record);

    /// <summary>Adds a record or overwrites the one with its key. Returns false if another record has its value in a unique index.</summary>
    public bool Replace(T record) => TryWrite(layout.ReplaceSql, record);

    /// <summary>Deletes the record with this key. Returns false if there was none.</summary>
    public bool Delete(params ReadOnlySpan<object?> key) => database.Execute(layout.DeleteSql + layout.WhereKey, key) > 0;

    /// <summary>Deletes the records that match clauses like those of <see cref="Select"/>, and returns their number.</summary>
    public int DeleteAll([ConstantExpected] string clauses, params ReadOnlySpan<object?> arguments) =>
        database.Execute(layout.DeleteSql + clauses, arguments);

    private List<T> Read(string clauses, ReadOnlySpan<object?> arguments)
    {
        var records = new List<T>();
        using var rows = database.Prepare(layout.SelectSql + clauses, arguments).ExecuteReader();
        while (rows.Read())
        {
            var record = new T();
            layout.ReadRow(rows, record);
            records.Add(record);
        }
        return records;
    }

    private bool TryWrite(string sql, T record)
    {
        try
        {
            database.Execute(sql, layout.ValuesOf(record));
            return true;
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode == ConstraintViolation)
        {
            return false;
        }
    }
}
