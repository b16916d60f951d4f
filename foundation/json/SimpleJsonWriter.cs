using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Tarvel.Infrastructure;

namespace Tarvel;

/// <summary>
/// Builds one JSON text, call by call: <c>writer.AddObject(ExportState)</c>, then <see cref="ToJson"/>.
/// <see cref="SimpleJsonReader"/> reads each form back.
/// </summary>
[SuppressMessage("Design", "CA1001", Justification = "Both writers only hold memory.")]
public sealed class SimpleJsonWriter
{
    private readonly StringWriter sWriter = new(CultureInfo.InvariantCulture);
    private readonly JsonTokenWriter jWriter;

    public SimpleJsonWriter() => jWriter = new JsonTokenWriter(sWriter);

    public void AddObject(Action<SimpleJsonWriter> writeAction)
    {
        jWriter.WriteStartObject();
        writeAction(this);
        jWriter.WriteEndObject();
    }

    public void AddPropertyObject(string propertyName, Action<SimpleJsonWriter> writeAction)
    {
        jWriter.WritePropertyName(propertyName);
        AddObject(writeAction);
    }

    /// <summary>
    /// A number, text, date, enumeration, record, a type with a converter, or a sequence of these. Dictionaries have
    /// <see cref="AddPropertyDictionary"/>.
    /// </summary>
    public void AddProperty<T>(string propertyName, T value)
    {
        jWriter.WritePropertyName(propertyName);
        WriteObject(value);
    }

    /// <param name="usePropertyNameAsKey">
    /// Writes <c>{"1":5}</c> in place of <c>[{"k":1,"v":5}]</c>. Only text and integer keys read back from it.
    /// </param>
    public void AddPropertyDictionary<K, V>(string propertyName, IEnumerable<KeyValuePair<K, V>> value, bool usePropertyNameAsKey = false)
    {
        jWriter.WritePropertyName(propertyName);
        WriteDictionary(value, usePropertyNameAsKey);
    }

    /// <summary>
    /// Writes an array with one object for each element. <paramref name="elementWriteAction"/> returns the action that
    /// fills it.
    /// </summary>
    public void AddPropertyAsCollection<V>(
        string propertyName,
        IEnumerable<V> enumerable,
        Func<V, Action<SimpleJsonWriter>> elementWriteAction
    )
    {
        jWriter.WritePropertyName(propertyName);
        jWriter.WriteStartArray();
        foreach (var element in enumerable)
            AddObject(elementWriteAction(element));
        jWriter.WriteEndArray();
    }

    /// <summary>An object with one object for each element, under the name that <paramref name="keyProvider"/> gives it.</summary>
    public void AddPropertyAsDictionary<V>(
        string propertyName,
        IEnumerable<V> enumerable,
        Func<V, string> keyProvider,
        Func<V, Action<SimpleJsonWriter>> valueWriteAction
    )
    {
        jWriter.WritePropertyName(propertyName);
        jWriter.WriteStartObject();
        foreach (var element in enumerable)
            AddPropertyObject(keyProvider(element), valueWriteAction(element));
        jWriter.WriteEndObject();
    }

    /// <summary>Returns the text written so far. Nothing is closed, and writing can continue.</summary>
    public string ToJson()
    {
        jWriter.Flush();
        return sWriter.ToString();
    }

    private void WriteObject(object? t)
    {
        switch (t)
        {
            case null:
                jWriter.WriteNull();
                break;
            case string or DateTime or decimal:
            case var primitive when primitive.GetType().IsPrimitive:
                jWriter.WriteValue(t);
                break;
            case JsonSerialisable record:
                AddObject(record.WriteJson);
                break;
            case var converted when SimpleJson.TryGetConverter(converted.GetType(), out var converter):
                converter.WriteJson(jWriter, converted, new Newtonsoft.Json.JsonSerializer());
                break;
            case Enum member:
                jWriter.WriteValue(Convert.ToInt32(member, CultureInfo.InvariantCulture));
                break;
            case IEnumerable sequence:
                WriteList(sequence);
                break;
            default:
                World.Current.Log.Write(LogType.Error, $"Unsupported type in SimpleJsonWriter: {t.GetType().FullName}");
                break;
        }
    }

    private void WriteList(IEnumerable list)
    {
        jWriter.WriteStartArray();
        foreach (var element in list)
            WriteObject(element);
        jWriter.WriteEndArray();
    }

    private void WriteDictionary<K, V>(IEnumerable<KeyValuePair<K, V>> dictionary, bool useKeyAsJsonKey)
    {
        if (useKeyAsJsonKey)
        {
            jWriter.WriteStartObject();
            foreach (var (key, value) in dictionary)
                AddProperty(Convert.ToString(key, CultureInfo.InvariantCulture)!, value);
            jWriter.WriteEndObject();
            return;
        }

        jWriter.WriteStartArray();
        foreach (var (key, value) in dictionary)
        {
            AddObject(writer =>
            {
                writer.AddProperty("k", key);
                writer.AddProperty("v", value);
            });
        }
        jWriter.WriteEndArray();
    }
}
