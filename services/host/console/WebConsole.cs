using System.Collections.Concurrent;
using GrayLog;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The server side of the admin console page. Each connected browser sees the log and can run admin commands.</summary>
public sealed class WebConsole : MainThreadWebSocketBehaviour<JObject>, IDisposable
{
    private readonly ConcurrentDictionary<string, WebConsoleUserState> userStatesById = new();
    private readonly World world = World.Current;

    public WebConsole()
    {
        commandManager = new WebCommandManager(this);
        world.Log.Written += HandleWorldLog;
    }

    internal WebCommandManager commandManager { get; }

    internal Clock Clock => world.Clock;

    [Command("clear", "Clears the console")]
    public static void Clear(WebCommandManager commandManager, WebConsoleUserState userState) => userState.Clear();

    [Command("help", "Lists all console commands")]
    public static void ListCommands(WebCommandManager commandManager, WebConsoleUserState userState)
    {
        userState.Log("\nCommands:\n");
        userState.LogMulti(commandManager.Commands.Select(static command => $"{command.Name} : {command.HelpText}"));
    }

    public override void OnOpen(string id) => userStatesById[id] = new WebConsoleUserState(id, this);

    public override void OnClose(string id, CloseEventArgs e) => userStatesById.TryRemove(id, out _);

    public override void OnMessage(string id, string rawMessage, JObject message)
    {
        if (!userStatesById.TryGetValue(id, out var user))
            return;

        switch ((message["type"] as JValue)?.Value)
        {
            case "command":
                var line = message.GetValueOrDefault<string>("command") ?? "";
                user.LogCommand(line);
                user.RunCommand(AdminCommandManager.Tokenise(line));
                break;
            case "commandHistory":
                SendHistoryEntry(user, message.GetValueOrDefault<int>("index"));
                break;
            case "autocomplete":
                Complete(user, message.GetValueOrDefault<string>("partialCommand") ?? "");
                break;
            case "logLevel":
                user.SetLogTypeVisible((LogType)message.GetValueOrDefault<int>("logLevel"), message.GetValueOrDefault<bool>("state"));
                break;
        }
    }

    /// <summary>Shows a log message to every user who has its type switched on. Any thread may call this.</summary>
    public void HandleEngineLogging(string condition, string stackTrace, LogType logType)
    {
        var line = logType switch
        {
            LogType.Error or LogType.Exception => $"[e]{condition}\n{stackTrace}[/e]",
            LogType.Warning => $"[w]{condition}\n{stackTrace}[/w]",
            LogType.Log => $"{condition}\n{stackTrace}",
            _ => null,
        };
        if (line is null)
            return;

        foreach (var (_, user) in userStatesById)
        {
            if (user.IsLogTypeVisible(logType))
                user.Log(line);
        }
    }

    public void Dispose() => world.Log.Written -= HandleWorldLog;

    private void HandleWorldLog(LogType type, string text, object? source)
    {
        if (userStatesById.IsEmpty)
            return;

        // The page starts an entry at each line that looks like one, and a message can quote what a stranger has sent.
        var (message, stackTrace) = EngineLogExt.SplitStackTrace(type, ConsoleText.Clean(text));
        HandleEngineLogging(message, stackTrace, type);
    }

    private void SendHistoryEntry(WebConsoleUserState user, int index)
    {
        if (user.GetHistoryEntry(index) is { } command)
            SendJsonToSession(user.id, "updateCommand", new JObject { ["index"] = index, ["command"] = command });
    }

    private void Complete(WebConsoleUserState user, string partialCommand)
    {
        var names = commandManager
            .Commands.Select(static command => command.Name)
            .Where(name => name.StartsWith(partialCommand, StringComparison.Ordinal))
            .ToList();
        if (names is [var only])
        {
            SendJsonToSession(user.id, "autocomplete", new JObject { ["command"] = only + " " });
            return;
        }
        user.LogCommand(partialCommand);
        user.LogMulti(names);
    }
}
