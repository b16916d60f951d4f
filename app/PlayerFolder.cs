using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>Writes the configuration folder with which a client joins this server. It holds nothing secret.</summary>
internal static class PlayerFolder
{
    /// <summary>Returns false if the server's public key is not known, or the folder cannot be written.</summary>
    public static bool TryWrite(string folder)
    {
        var publicKey = ClientNetworkConfig.Instance.FindFile(ServerSecrets.PublicKeyName);
        if (!File.Exists(publicKey))
            return false;
        try
        {
            WriteFiles(folder, publicKey);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Write(LogType.Warning, $"The players' folder cannot be written: {exception.Message}");
            return false;
        }
    }

    private static void WriteFiles(string folder, string publicKey)
    {
        var client = ClientNetworkConfig.Instance;
        var server = ServerSystemConfig.Instance;
        var clientJson = client.ToJson();
        clientJson[nameof(client.isAvailable)] = true;
        clientJson[nameof(client.staticConnectAddress)] = server.advertisedFrontendAddress;
        clientJson[nameof(client.staticConnectPort)] = server.advertisedFrontendPort;
        clientJson[nameof(client.publicKeyName)] = ServerSecrets.PublicKeyName;

        var serverJson = new ServerNetworkConfig { isAvailable = false }.ToJson();

        var clientFolder = Path.Combine(folder, ClientSystemConfig.changeInProductionSubPath);
        AtomicFile.Write(Path.Combine(clientFolder, ServerSecrets.PublicKeyName), File.ReadAllBytes(publicKey));
        Write(Path.Combine(clientFolder, ClientNetworkConfig.configFilename), clientJson);
        Write(Path.Combine(folder, ServerSystemConfig.changeInProductionSubPath, ServerNetworkConfig.configFilename), serverJson);
    }

    private static void Write(string path, JObject json) => AtomicFile.Write(path, json + "\n");
}
