using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>
/// Small named values stored on the device. <see cref="Save"/> writes them to disk. Without a persistent folder they last as long
/// as the world.
/// </summary>
public sealed class Preferences
{
    private const string DamagedSuffix = ".broken";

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

    /// <summary>Where a damaged file was moved, whose values are lost to this run. Null if there was none.</summary>
    public string? DamagedFile { get; private set; }

    /// <summary>The file, if it exists but cannot be read. It is then never overwritten, and nothing is saved. Null otherwise.</summary>
    public string? UnreadableFile { get; private set; }

    public string GetText(string name, string otherwise = "") => Get(name, otherwise);

    public int GetInteger(string name, int otherwise = 0) => Get(name, otherwise);

    public float GetFloat(string name, float otherwise = 0) => Get(name, otherwise);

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

    /// <summary>Writes the values to disk. Returns false if there is no persistent folder or the write failed, which is logged.</summary>
    public bool Save()
    {
        lock (gate)
        {
            if (path is null || UnreadableFile is not null)
                return false;
            if (!isChanged)
                return true;
            try
            {
                AtomicFile.Write(path, values.ToJsonString(Readable), ownerOnly: true);
                isChanged = false;
                return true;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Exception(exception, this);
                return false;
            }
        }
    }

    // A value of another type counts as missing, because an old version may have used the name differently.
    private T Get<T>(string name, T otherwise)
    {
        lock (gate)
            return values[name] is JsonValue value && value.TryGetValue<T>(out var found) ? found : otherwise;
    }

    private void Put(string name, JsonValue? value)
    {
        lock (gate)
        {
            if (JsonNode.DeepEquals(values[name], value))
                return;
            values[name] = value;
            isChanged = true;
        }
    }

    private JsonObject Read()
    {
        if (path is null || !File.Exists(path))
            return [];
        // Older versions let every user of the computer read both, although they hold the key to the player's account.
        OwnerOnlyFile.Protect(path);
        OwnerOnlyFile.Protect(path + DamagedSuffix);
        try
        {
            return Parse(File.ReadAllText(path)) ?? SetAsideDamagedFile(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Exception(exception, this);
            UnreadableFile = path;
            return [];
        }
    }

    private JsonObject SetAsideDamagedFile(string path)
    {
        // An earlier damaged file is kept too: it can hold the only copy of the key to the player's account.
        var brokenPath = path + DamagedSuffix;
        for (var number = 2; File.Exists(brokenPath); number++)
            brokenPath = $"{path}{DamagedSuffix}{number}";
        File.Move(path, brokenPath);
        log.Write(LogType.Error, $"{path} is damaged. It was moved to {brokenPath}");
        DamagedFile = brokenPath;
        return [];
    }

    private static JsonObject? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
