using Newtonsoft.Json;

namespace Engine;

/// <summary>
/// Loads assets from the JSON files of the content folder. A file is named after its class and may lie in any subfolder. It holds
/// one object, or a list of named ones. It is read on first use. Thread-safe, and worlds can share an instance.
/// </summary>
public sealed class Resources(string folder)
{
    private readonly object gate = new(); // entered again while an asset that refers to others is read
    private readonly Dictionary<Type, List<object>> tables = [];
    private readonly Dictionary<(Type Class, string Name), object> named = [];
    private readonly HashSet<Type> reading = [];

    /// <summary>Returns the first asset of a class, or null. A missing file is searched for again on the next call.</summary>
    public T? Get<T>()
        where T : class => Table(typeof(T)) is [T one, ..] ? one : null;

    /// <summary>Returns the first asset of a class.</summary>
    /// <exception cref="InvalidDataException">The content has no such asset.</exception>
    public T GetRequired<T>()
        where T : class => Get<T>() ?? throw new InvalidDataException($"There is no {typeof(T).Name}.json");

    public T? Get<T>(string name)
        where T : class => (T?)Get(typeof(T), name);

    public object? Get(Type assetClass, string name)
    {
        lock (gate)
        {
            if (!named.ContainsKey((assetClass, name)))
                Table(assetClass);
            return named.GetValueOrDefault((assetClass, name));
        }
    }

    /// <summary>Returns all assets of a class, in the order of their file.</summary>
    public IReadOnlyList<T> GetAll<T>()
        where T : class => [.. Table(typeof(T)).Cast<T>()];

    /// <inheritdoc cref="GetAll{T}"/>
    public IReadOnlyList<object> GetAll(Type assetClass) => [.. Table(assetClass)];

    /// <summary>Registers an asset that was created in code, such as a template or a test's replacement for a file.</summary>
    public void Add<T>(T asset, string name = "")
        where T : class
    {
        lock (gate)
            Keep(typeof(T), asset, name);
    }

    internal void Keep(Type assetClass, object asset, string name)
    {
        if (name.Length > 0 && !named.TryAdd((assetClass, name), asset))
            throw new JsonSerializationException($"there are two of the name '{name}'");
        if (!tables.TryGetValue(assetClass, out var table))
            tables[assetClass] = table = [];
        table.Add(asset);
    }

    private List<object> Table(Type assetClass)
    {
        lock (gate)
        {
            if (tables.TryGetValue(assetClass, out var table))
                return table;
            var file = Directory.Exists(folder) ? FindFile(assetClass.Name + ".json") : null;
            if (file is null)
                return [];
            if (!reading.Add(assetClass))
                throw new JsonSerializationException(
                    $"{assetClass.Name} is still being read: assets that refer to each other in a ring cannot be built"
                );
            try
            {
                new AssetReader(this).Read(assetClass, file);
            }
            catch (Exception exception)
            {
                Forget(assetClass);
                if (exception is not JsonException)
                    throw;
                throw new InvalidDataException($"{Path.GetRelativePath(folder, file)}: {exception.Message}", exception);
            }
            finally
            {
                reading.Remove(assetClass);
            }
            return tables.GetValueOrDefault(assetClass) ?? [];
        }
    }

    /// <summary>Returns the shortest path, because that of a copy is longer, such as "matches.bak" or "matches (copy)".</summary>
    private string? FindFile(string name) =>
        Directory
            .EnumerateFiles(folder, name, SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal) // so that all machines choose the same one of equally long paths
            .MinBy(static path => path.Length);

    private void Forget(Type assetClass)
    {
        tables.Remove(assetClass);
        foreach (var key in named.Keys.Where(key => key.Class == assetClass).ToArray())
            named.Remove(key);
    }
}
