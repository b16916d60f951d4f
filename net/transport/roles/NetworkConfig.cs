using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>The base of the three network configuration files, which lie in the folder ChangeInProduction of their role.</summary>
public abstract class NetworkConfig<T>(string role, string fileName) : JsonConfigSingleton<T, JObject>
    where T : NetworkConfig<T>, new()
{
    public int version = 1;

    protected override string ConfigFileName => Path.Combine(role, "ChangeInProduction", fileName);

    protected override bool ErrorIfMissing => false;

    /// <summary>Returns the path of a file that the configuration names, such as a key.</summary>
    public string FindFile(string name) => World.Current.Application.FindConfigFile(Path.Combine(role, "ChangeInProduction", name));

    private protected static string Folder(string role, string kind = "ChangeInProduction") =>
        Path.Combine(World.Current.Application.ContentFolder, role, kind);

    /// <summary>Returns the name of the scene at a path.</summary>
    private protected static string SceneIn(string? path) => path?.Split('/')[^1].Split('.')[0] ?? "";
}
