using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>The base of the three network configuration files, which lie in the folder ChangeInProduction of their role.</summary>
public abstract class NetworkConfig<T>(string role, string fileName) : JsonConfigSingleton<T, JObject>
    where T : NetworkConfig<T>, new()
{
    public const int currentVersion = 1;

    public int version = currentVersion;

    /// <summary>The file's folder, relative to the content folder.</summary>
    public string changeInProductionSubPath => Path.Combine(role, "ChangeInProduction");

    protected override string ConfigFileName => Path.Combine(changeInProductionSubPath, fileName);

    protected override bool ErrorIfMissing => false;

    /// <summary>Returns the path of a file that the configuration names, such as a key.</summary>
    public string FindFile(string name) => World.Current.Application.FindConfigFile(Path.Combine(changeInProductionSubPath, name));

    private protected static string Folder(string role) =>
        Path.Combine(World.Current.Application.ContentFolder, role, "ChangeInProduction");

    /// <summary>Returns the name of the scene at a path.</summary>
    private protected static string SceneIn(string? path) => path?.Split('/')[^1].Split('.')[0] ?? "";
}
