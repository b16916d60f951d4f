using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The service at one path of a <see cref="WebSocketServer"/>. It receives the events of all its sessions on the main thread.</summary>
public abstract class MainThreadWebSocketBehaviour<T>
{
    internal ConcurrentDictionary<string, IWebSocketChannel> Sessions { get; } = new();

    /// <summary>A trusted session that sends a longer message is closed.</summary>
    public int MaxMessageBytes { get; init; } = WebSocketServer.DefaultMaxMessageBytes;

    public abstract void OnOpen(string id);

    public abstract void OnMessage(string id, string rawMessage, T message);

    public abstract void OnClose(string id, CloseEventArgs e);

    /// <summary>Whether a session may send more than a few kilobytes at once. One that does without being trusted is closed.</summary>
    public virtual bool IsTrusted(string id) => true;

    /// <summary>Sends one text frame. Does nothing if the session has closed.</summary>
    public void SendToSession(string sessionId, string msg) => Sessions.GetValueOrDefault(sessionId)?.Send(msg);

    /// <summary>Sends one text frame that is built later, on the writer's thread. Does nothing if the session has closed.</summary>
    public void SendToSession(string sessionId, Func<string> createMessage) => Sessions.GetValueOrDefault(sessionId)?.Send(createMessage);

    public void SendJsonToSession(string sessionId, JObject jObject) => SendToSession(sessionId, jObject.ToString());

    /// <summary>Appends the member "type" to the object and sends it.</summary>
    public void SendJsonToSession(string sessionId, string msgType, JObject jObject)
    {
        jObject.Add("type", msgType);
        SendJsonToSession(sessionId, jObject);
    }

    public void Broadcast(string msg)
    {
        foreach (var (_, session) in Sessions)
            session.Send(msg);
    }

    /// <summary>Appends the member "type" to the object and sends it to every session.</summary>
    public void Broadcast(string msgType, JObject jObject)
    {
        jObject.Add("type", msgType);
        Broadcast(jObject.ToString());
    }

    internal Task CloseAll(CloseEventArgs close)
    {
        var sessions = Sessions.Values;
        foreach (var session in sessions)
            session.Close(close);
        return Task.WhenAll(sessions.Select(static session => session.Closed));
    }
}
