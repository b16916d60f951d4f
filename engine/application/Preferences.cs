using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>
/// Small values that one player keeps on one device, by name. They last once <see cref="Save"/> was called; without a
/// persistent folder they live as long as the world.
/// </summary>
public sealed class Preferences
{
    private static readonly JsonSerializerOptions Readable = new() { WriteIndented = true };
    private readonly Lock gate = new();
    private readonly string? path;
    private readonly Log log;
    private readonly JsonObject values;
    private bool isChanged;

    internal Preferences(string? path, Log log)
    {
        this.path = path;
        this.log = log;
        values = Read();
    }

    public string GetText(string name, string otherwise = "") => Get(name, otherwise);

    public int GetInteger(string name, int otherwise = 0) => Get(name, otherwise);

    public float GetReal(string name, float otherwise = 0) => Get(name, otherwise);

    public void Set(string name, string text) => Put(name, JsonValue.Create(text));

    public void Set(string name, int number) => Put(name, JsonValue.Create(number));

    public void Set(string name, float number)
    {
        if (!float.IsFinite(number))
            throw new ArgumentOutOfRangeException(nameof(number), number, $"the preference {name} must be a number");
        Put(name, JsonValue.Create(number));
    }

    public bool Has(string name)
    {
        lock (gate)
            return values.ContainsKey(name);
    }

    public void Remove(string name)
    {
        lock (gate)
            isChanged |= values.Remove(name);
    }

    public void RemoveAll()
    {
        lock (gate)
        {
            isChanged |= values.Count > 0;
            values.Clear();
        }
    }

    /// <summary>False, with the reason in the log, when they could not be written.</summary>
    public bool Save()
    {
        lock (gate)
        {
            if (path is null)
                return false;
            if (!isChanged)
                return true;
            try
            {
                AtomicFile.Write(path, values.ToJsonString(Readable));
                isChanged = false;
                return true;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                log.Exception(fault, this);
                return false;
            }
        }
    }

    // A value of another kind counts as absent: an old version may have kept something else under that name.
    private T Get<T>(string name, T otherwise)
    {
        lock (gate)
            return values[name] is JsonValue value && value.TryGetValue<T>(out var found) ? found : otherwise;
    }

    private void Put(string name, JsonValue? value)
    {
        lock (gate)
        {
            values[name] = value;
            isChanged = true;
        }
    }

    private JsonObject Read()
    {
        if (path is null || !File.Exists(path))
            return [];
        try
        {
            return JsonNode.Parse(File.ReadAllText(path)) as JsonObject ?? [];
        }
        catch (Exception fault) when (fault is JsonException or IOException or UnauthorizedAccessException)
        {
            log.Exception(fault, this);
            // The next save would write over what a person may still mend.
            if (fault is JsonException)
                File.Move(path, path + ".broken", overwrite: true);
            return [];
        }
    }
}
