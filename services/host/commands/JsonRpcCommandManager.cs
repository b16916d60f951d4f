using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Runs admin commands for the JSON-RPC request "adminCommand", and replies with their output lines.</summary>
public sealed class JsonRpcCommandManager : AdminCommandManager
{
    private static readonly RpcError NotFound = new(code: 1, "Command not found");
    private static readonly RpcError Failed = new(code: 2, "Exception running command");

    public void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer) =>
        jsonRpcServer.RegisterRequestHandler("adminCommand", currentVersion: 1, RunCommand);

    private void RunCommand(string sessionId, JContainer? parameters, int version, JsonRpcServer.ReplyHandler reply)
    {
        var tokens = Tokenise(parameters?.GetValueOrDefault<string>("command") ?? "");
        if (tokens.Length == 0 || !commands.TryGetValue(tokens[0], out var command))
        {
            reply(NotFound, response: null);
            return;
        }

        var context = new JsonRpcCommandContext();
        try
        {
            command.commandAction(tokens[1..], this, context);
        }
        catch (Exception exception)
        {
            World.Current.Log.Exception(exception);
            reply(Failed, response: null);
            return;
        }
        reply(error: null, context.loggedMessages);
    }

    private sealed class JsonRpcCommandContext : CommandContext
    {
        public readonly JArray loggedMessages = [];

        public override void Log(string text) => loggedMessages.Add(text);
    }
}
