using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>Writes the configuration folder with which a client joins this server. It holds nothing secret.</summary>
internal static class PlayerFolder
{
    /// <summary>Returns false if the server's public key is not known.</summary>
    public static bool TryWrite(string folder)
    {
        var client = ClientNetworkConfig.Instance;
        var publicKey = client.FindFile(ServerSecrets.PublicKeyName);
        if (!File.Exists(publicKey))
            return false;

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
        return true;
    }

    private static void Write(string path, JObject json) => AtomicFile.Write(path, json + "\n");
}
