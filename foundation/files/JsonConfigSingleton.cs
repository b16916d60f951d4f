using System.Reflection;
using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>
/// Settings that each world reads once from a JSON file, when they are first asked for. A missing file leaves the
/// defaults. A file that cannot be read ends the application with an error.
/// </summary>
public abstract class JsonConfigSingleton<T, J>
    where T : JsonConfigSingleton<T, J>, new()
    where J : JToken
{
    private static readonly Logger logger = Logging.GetLogger(typeof(T));

    private J? originalJson;
    private bool isLoading;

    /// <summary>The world's settings. They may still be loading: see <see cref="WhenAvailable"/>.</summary>
    public static T Instance
    {
        get
        {
            var config = World.Current.Get<T>();
            if (!config.isLoading && !config.IsInitialised)
                config.Load();
            return config;
        }
    }

    /// <summary>True once the file has been read or was found missing. Tests set it beforehand, so that no file is read.</summary>
    public bool IsInitialised { get; set; }

    /// <summary>
    /// The file that is read: the one in a configuration folder if there is one, otherwise the one in the content folder.
    /// </summary>
    public string ConfigFilePath => World.Current.Application.FindConfigFile(ConfigFileName);

    /// <summary>The file's path relative to the content folder.</summary>
    protected abstract string ConfigFileName { get; }

    protected virtual bool ErrorIfMissing => true;

    /// <summary>Calls <paramref name="action"/> once the settings are initialised: at once if they are.</summary>
    public static void WhenAvailable(Action<T> action)
    {
        var config = Instance;
        if (config.IsInitialised)
            action(config);
        else
            Async.Instance.Wait(() => config.IsInitialised, () => action(config));
    }

    /// <summary>Fills the settings from a document instead of the file, and marks them initialised.</summary>
    public T ReadFrom(J json)
    {
        originalJson = json;
        DeserialiseJsonConfig(json);
        IsInitialised = true;
        return (T)this;
    }

    /// <summary>Writes the document back as it was read.</summary>
    public void SerialiseOriginal() =>
        AtomicFile.Write(ConfigFilePath, (originalJson ?? throw new InvalidOperationException("No file was read")).ToString());

    /// <summary>Writes the current values to the file.</summary>
    public void Serialise() => AtomicFile.Write(ConfigFilePath, ToJson().ToString());

    /// <summary>Returns every public field as a member of the file.</summary>
    public virtual JObject ToJson()
    {
        var json = new JObject();
        foreach (var field in typeof(T).GetFields(BindingFlags.Public | BindingFlags.Instance))
            json[field.Name] = field.GetValue(this) is { } value ? JToken.FromObject(value) : null;
        return json;
    }

    protected abstract void DeserialiseJsonConfig(J json);

    private void Load()
    {
        isLoading = true;
        var path = ConfigFilePath;
        var exists = Path.Exists(path);
        Async.Instance.Compute(() => exists ? File.ReadAllText(path) : null, Read, Fail);

        void Read(string? text)
        {
            if (text is null)
            {
                if (ErrorIfMissing)
                    logger.LogError($"{path} is missing, so the defaults are used");
                IsInitialised = true;
                return;
            }
            try
            {
                ReadFrom(SimpleJsonLoader.ParseJToken(text) as J ?? throw new InvalidDataException($"It is not a {typeof(J).Name}"));
            }
            catch (Exception exception)
            {
                Fail(exception);
            }
        }

        // Ends the application, because code that waits for these settings would wait forever.
        void Fail(Exception exception) => World.Current.Application.Fail($"{path} cannot be read: {exception.Message}");
    }
}
