using System.Globalization;
using Newtonsoft.Json;
using Tarvel.Infrastructure;

namespace Tarvel;

/// <summary>
/// Typed access to the members of one JSON object, or to the elements of one array. Only the top level is parsed:
/// what lies deeper is parsed each time it is asked for, so ask once.
/// </summary>
public sealed class SimpleJsonReader
{
    private readonly Dictionary<string, object?> properties = [];
    private readonly RawJson? array;

    public SimpleJsonReader(string rawJson)
    {
        using var reader = new JsonTokenReader(rawJson);
        if (!reader.Read())
            return;
        if (reader.TokenType == JsonToken.StartObject)
            ReadProperties(reader);
        else if (reader.TokenType == JsonToken.StartArray)
            array = RawJson.Copy(reader);
    }

    private SimpleJsonReader() { }

    /// <summary>Returns whether the member exists, even if its value is null.</summary>
    public bool HasProperty(string propertyName) => properties.ContainsKey(propertyName);

    public T GetProperty<T>(string propertyName) => GetValue<T>(properties[propertyName]);

    /// <summary>
    /// Returns a member's value, or <paramref name="defaultVal"/> if the member is missing. A null member is read like any other
    /// value.
    /// </summary>
    public T GetPropertyOrDefault<T>(string propertyName, T defaultVal = default!) =>
        properties.TryGetValue(propertyName, out var value) ? GetValue<T>(value) : defaultVal;

    public void GetPropertyObject(string propertyName, Action<SimpleJsonReader> readAction) =>
        readAction(new SimpleJsonReader(RawProperty(propertyName).Text));

    /// <summary>Adds the elements of the array that this reader was built from.</summary>
    public void GetAsCollection<V>(ICollection<V> collection) =>
        AddElements(array ?? throw new InvalidCastException("The JSON text is not an array"), collection);

    public void GetPropertyAsCollection<V>(string propertyName, ICollection<V> collection) =>
        AddElements(RawProperty(propertyName), collection);

    /// <summary>Calls back with a reader for each element of an array. The elements must be objects or arrays.</summary>
    public void ProcessPropertyAsCollection(string propertyName, Action<SimpleJsonReader> processAction)
    {
        foreach (var element in ElementsOf(RawProperty(propertyName)))
            processAction(ReaderOf(element));
    }

    /// <param name="usePropertyNameAsKey">The form in which the dictionary was written.</param>
    public void GetPropertyAsDictionary<K, V>(string propertyName, IDictionary<K, V> dictionary, bool usePropertyNameAsKey = false)
    {
        var raw = RawProperty(propertyName);
        if (usePropertyNameAsKey)
        {
            var members = new SimpleJsonReader(raw.Text);
            foreach (var name in members.properties.Keys)
                dictionary.Add((K)Convert.ChangeType(name, typeof(K), CultureInfo.InvariantCulture), members.GetProperty<V>(name));
            return;
        }

        using var reader = new JsonTokenReader(raw.Text);
        var entry = new SimpleJsonReader();
        reader.Read();
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
        {
            if (reader.TokenType != JsonToken.StartObject)
                continue;
            entry.properties.Clear();
            entry.ReadProperties(reader);
            dictionary.Add(entry.GetProperty<K>("k"), entry.GetProperty<V>("v"));
        }
    }

    /// <summary>Calls back with the name of each member of an object, and a reader for its value.</summary>
    public void ProcessPropertyAsDictionary(string propertyName, Action<string, SimpleJsonReader> processAction)
    {
        foreach (var (name, value) in new SimpleJsonReader(RawProperty(propertyName).Text).properties)
            processAction(name, ReaderOf(value));
    }

    private void ReadProperties(JsonTokenReader reader)
    {
        while (reader.Read() && reader.TokenType != JsonToken.EndObject)
        {
            if (reader.TokenType != JsonToken.PropertyName)
                continue;
            var name = (string)reader.Value!;
            reader.Read();
            if (TryReadValue(reader, out var value) && !properties.TryAdd(name, value))
                throw new JsonReaderException($"The JSON object has two members named '{name}'");
        }
        // The token reader treats the end of the text as the end of the object, so truncated saved state must be detected here.
        if (reader.TokenType != JsonToken.EndObject)
            throw new JsonReaderException("The JSON text ends inside an object");
    }

    private static bool TryReadValue(JsonTokenReader reader, out object? value)
    {
        value = null;
        switch (reader.TokenType)
        {
            case JsonToken.Integer or JsonToken.Float or JsonToken.String or JsonToken.Boolean or JsonToken.Null:
                value = reader.Value;
                return true;
            case JsonToken.StartObject or JsonToken.StartArray:
                value = RawJson.Copy(reader);
                return true;
            case JsonToken.EndObject or JsonToken.EndArray:
                return false;
            default:
                World.Current.Log.Write(LogType.Error, $"Unsupported token : {reader.TokenType}");
                return false;
        }
    }

    private static T GetValue<T>(object? value)
    {
        // The commonest value of a profile. The general conversion would box it once more.
        if (typeof(T) == typeof(int) && value is long number)
            return (T)(object)Convert.ToInt32(number);

        var type = typeof(T);
        object? result;
        if (type.IsEnum)
            result = Enum.Parse(type, Convert.ToString(value, CultureInfo.InvariantCulture)!);
        else if (type.IsPrimitive)
            result = Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
        else if (type == typeof(string))
            result = value;
        else if (type == typeof(DateTime))
            result = DateIn(value);
        else if (type.IsAssignableTo(typeof(JsonSerialisable)))
        {
            result = Activator.CreateInstance(type)!;
            ((JsonSerialisable)result).ReadJson(new SimpleJsonReader(RawJson.Of(value).Text));
        }
        else if (SimpleJson.TryGetConverter(type, out var converter))
        {
            using var reader = new JsonTokenReader(RawJson.Of(value).Text);
            result = converter.ReadJson(reader, type, existingValue: null, new JsonSerializer());
        }
        else
            throw new InvalidOperationException($"Unsupported type in SimpleJsonReader: {type.FullName}");

        if (result is T typed)
            return typed;
        return result is null && default(T) is null
            ? default!
            : throw new InvalidCastException($"{result ?? "null"} is not of type {type.Name}");
    }

    /// <summary>Converts a string in the writer's date format to a date. Any other value is returned unchanged.</summary>
    private static object? DateIn(object? value)
    {
        if (value is not string text)
            return value;
        using var reader = new JsonTextReader(new StringReader(JsonConvert.ToString(text)));
        reader.Read();
        return reader.Value;
    }

    private static void AddElements<V>(RawJson raw, ICollection<V> collection)
    {
        foreach (var element in ElementsOf(raw))
            collection.Add(GetValue<V>(element));
    }

    private static IEnumerable<object?> ElementsOf(RawJson raw)
    {
        using var reader = new JsonTokenReader(raw.Text);
        reader.Read();
        while (reader.Read() && TryReadValue(reader, out var element))
            yield return element;
    }

    private static SimpleJsonReader ReaderOf(object? value) =>
        new(
            value switch
            {
                RawJson raw => raw.Text,
                null => throw new InvalidCastException("null is neither an object nor an array"),
                _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
            }
        );

    private RawJson RawProperty(string propertyName) => RawJson.Of(properties[propertyName]);

    /// <summary>An object or array that is still text.</summary>
    private sealed record RawJson(string Text)
    {
        public static RawJson Of(object? value) =>
            value as RawJson ?? throw new InvalidCastException($"{value ?? "null"} is neither an object nor an array");

        public static RawJson Copy(JsonTokenReader reader) => new(reader.ReadContainerText());
    }
}
