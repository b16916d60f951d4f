using System.Reflection;
using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>Maps the fields of a record type to the columns of a table, and builds the table's SQL.</summary>
internal sealed class TableLayout
{
    private readonly FieldInfo[] fields;

    public TableLayout(string name, Type recordType, string[] keyFields)
    {
        Name = name;
        RecordType = recordType;
        fields = recordType.GetFields(BindingFlags.Instance | BindingFlags.Public);

        var columns = Columns(fields.Select(field => field.Name));
        var key = Columns(keyFields);
        var definitions = string.Join(", ", fields.Select(field => $"{Quote(field.Name)} {ColumnType(field)}"));
        var values = string.Join(", ", fields.Select((_, index) => ParameterName(index)));
        var updates = string.Join(", ", fields.Select(field => $"{Quote(field.Name)} = excluded.{Quote(field.Name)}"));

        CreateSql = $"CREATE TABLE IF NOT EXISTS {Quote(Name)} ({definitions}, PRIMARY KEY ({key}))";
        SelectSql = $"SELECT {columns} FROM {Quote(Name)} ";
        CountSql = $"SELECT COUNT(*) FROM {Quote(Name)} ";
        DeleteSql = $"DELETE FROM {Quote(Name)} ";
        InsertSql = $"INSERT INTO {Quote(Name)} ({columns}) VALUES ({values})";
        // "INSERT OR REPLACE" would also delete another record that collides in a unique index.
        ReplaceSql = $"{InsertSql} ON CONFLICT ({key}) DO UPDATE SET {updates}";
        WhereKey = WhereEqual(keyFields);
        OrderByKey = $" ORDER BY {key}";
    }

    public string Name { get; }
    public Type RecordType { get; }
    public string CreateSql { get; }
    public string SelectSql { get; }
    public string CountSql { get; }
    public string DeleteSql { get; }
    public string InsertSql { get; }
    public string ReplaceSql { get; }
    public string WhereKey { get; }
    public string OrderByKey { get; }

    public static string ParameterName(int index) => $"${index + 1}";

    public string CreateIndexSql(bool isUnique, string[] indexFields)
    {
        var indexName = Quote($"{Name}_{string.Join('_', indexFields)}");
        return $"CREATE {(isUnique ? "UNIQUE " : "")}INDEX IF NOT EXISTS {indexName} ON {Quote(Name)} ({Columns(indexFields)})";
    }

    /// <summary>The fields that a table with these columns cannot store yet.</summary>
    public IEnumerable<FieldInfo> FieldsWithoutColumn(IEnumerable<string> columnNames) =>
        fields.ExceptBy(columnNames, field => field.Name, StringComparer.OrdinalIgnoreCase);

    public string AddColumnSql(FieldInfo field) => $"ALTER TABLE {Quote(Name)} ADD COLUMN {Quote(field.Name)} {ColumnType(field)}";

    public string FillColumnSql(FieldInfo field) => $"UPDATE {Quote(Name)} SET {Quote(field.Name)} = {ParameterName(0)}";

    public string WhereEqual(IEnumerable<string> fieldNames) =>
        "WHERE " + string.Join(" AND ", fieldNames.Select((field, index) => $"{Column(field)} IS {ParameterName(index)}"));

    public object?[] ValuesOf(object record) => Array.ConvertAll(fields, field => field.GetValue(record));

    public void ReadRow(SqliteDataReader row, object record)
    {
        for (var i = 0; i < fields.Length; i++)
        {
            if (row.IsDBNull(i))
                continue;
            var type = fields[i].FieldType;
            var value = type.IsEnum ? Enum.ToObject(type, row.GetInt64(i)) : Convert.ChangeType(row.GetValue(i), type);
            fields[i].SetValue(record, value);
        }
    }

    private static string Quote(string identifier) => $"\"{identifier.Replace("\"", "\"\"")}\"";

    private static string ColumnType(FieldInfo field) =>
        Type.GetTypeCode(field.FieldType) switch
        {
            TypeCode.String => "TEXT",
            TypeCode.Boolean or TypeCode.Int32 or TypeCode.Int64 => "INTEGER",
            TypeCode.Double => "REAL",
            _ => throw new NotSupportedException($"{field.DeclaringType}.{field.Name} has a type that cannot be stored"),
        };

    private string Columns(IEnumerable<string> fieldNames) => string.Join(", ", fieldNames.Select(Column));

    private string Column(string fieldName) =>
        Array.Exists(fields, field => field.Name == fieldName)
            ? Quote(fieldName)
            : throw new ArgumentException($"{RecordType.Name} has no field named '{fieldName}'");
}
