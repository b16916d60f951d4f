using System.Net;
using Newtonsoft.Json.Linq;

/// <summary>A service that answers nothing by itself. The test reads what arrived and sends what it likes.</summary>
public sealed class ScriptedService : MainThreadWebSocketBehaviour<JObject>
{
    /// <summary>Listens in the current world.</summary>
    public ScriptedService()
    {
        Server = World.Current.Add(new SceneObject()).Add<WebSocketServer>();
        Server.CreateServer("Scripted", IPAddress.Loopback, listenPort: 0);
        Server.AddJsonWebSocketService("/", this);
        Server.StartServer();
        Url = $"ws://127.0.0.1:{Server.Server!.Port}";
    }

    public WebSocketServer Server { get; }

    public string Url { get; }

    public List<JObject> Received { get; } = [];

    public List<JObject> Calls(string method) => Received.FindAll(message => (string?)message["method"] == method);

    /// <summary>Answers the last call of a method with these members, such as <c>"result": 1</c>.</summary>
    public void Answer(string method, string members) => Broadcast($$"""{ "id": {{Calls(method)[^1]["id"]}}, {{members}} }""");

    public override void OnOpen(string id) { }

    public override void OnMessage(string id, string rawMessage, JObject message) => Received.Add(message);

    public override void OnClose(string id, CloseEventArgs e) { }
}

public static class ServiceConfigExt
{
    /// <summary>Gives a service of the current world a fixed endpoint.</summary>
    public static void UseFixedEndpoint(this NetworkServiceConfig.NetworkServiceType type, string url)
    {
        NetworkServiceConfig.Instance.TryGetService(type, out var entry);
        entry!.connectionMode = NetworkServiceConfig.NetworkServiceConnectionMode.FIXED;
        entry.fixedEndpointUrl = url;
    }
}
