using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One browser's scroll-back, command history and log filter. Lines may be added from any thread.</summary>
public sealed class WebConsoleUserState(string id, WebConsole webConsole) : CommandContext
{
    public const int MAX_HISTORY_LINES = 200;
    public const int MAX_HISTORY = 20;

    public readonly string id = id;

    private readonly Lock gate = new();
    private readonly List<string> commandHistory = [];
    private readonly Queue<string> logHistory = new();
    private readonly HashSet<LogType> validLogLevels = [.. Enum.GetValues<LogType>()];
    private bool isUpdateQueued;

    /// <summary>Adds a line and sends the scroll-back.</summary>
    public override void Log(string text) => LogMulti([text]);

    /// <summary>Echoes a command line.</summary>
    public void LogCommand(string command) => Log("\n> " + command);

    /// <summary>Adds several lines and sends the scroll-back once.</summary>
    public void LogMulti(IEnumerable<string> lines)
    {
        foreach (var line in lines)
            LogInner(line);
        SendLogUpdate();
    }

    /// <summary>Adds a line with the local time, without sending anything.</summary>
    public void LogInner(string text)
    {
        var line = string.Format(CultureInfo.InvariantCulture, "{0:yyyy/MM/dd HH:mm:ss}: {1}", webConsole.Clock.GetLocalNow(), text);
        lock (gate)
        {
            logHistory.Enqueue(line);
            if (logHistory.Count > MAX_HISTORY_LINES)
                logHistory.Dequeue();
        }
    }

    public void Clear()
    {
        lock (gate)
            logHistory.Clear();
        SendLogUpdate();
    }

    /// <summary>Sends the whole scroll-back. At most one update waits for a slow page, and it is built when its turn comes.</summary>
    public void SendLogUpdate()
    {
        lock (gate)
        {
            if (isUpdateQueued)
                return;
            isUpdateQueued = true;
        }
        webConsole.SendToSession(id, CreateLogUpdate);
    }

    /// <summary>Runs the command named by the first token, with the others as its arguments.</summary>
    public void RunCommand(string[] commandTokens)
    {
        if (commandTokens is not [var name, .. var arguments])
            return;
        if (webConsole.commandManager.Find(name) is not { } command)
        {
            Log($"Command {name} not found");
            return;
        }

        commandHistory.Insert(0, name);
        if (commandHistory.Count > MAX_HISTORY)
            commandHistory.RemoveAt(MAX_HISTORY);
        command.commandAction(arguments, webConsole.commandManager, this);
    }

    /// <summary>Returns the name of an earlier command, the newest at index 0, or null.</summary>
    internal string? GetHistoryEntry(int index) => commandHistory.ElementAtOrDefault(index);

    internal bool IsLogTypeVisible(LogType type)
    {
        lock (gate)
            return validLogLevels.Contains(type);
    }

    internal void SetLogTypeVisible(LogType type, bool isVisible)
    {
        lock (gate)
        {
            if (!isVisible)
                validLogLevels.Remove(type);
            else if (Enum.IsDefined(type))
                validLogLevels.Add(type);
        }
    }

    private string CreateLogUpdate()
    {
        string[] lines;
        lock (gate)
        {
            isUpdateQueued = false;
            lines = [.. logHistory];
        }
        return new JObject { ["logData"] = string.Join('\n', lines), ["type"] = "updateLog" }.ToString();
    }
}
