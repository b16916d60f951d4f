namespace GrayLog;

/// <summary>Sends every message of the engine log to Dory as GELF, on the thread that logs it.</summary>
/// <param name="extraInfo">Added to every message as extra fields.</param>
public sealed class GrayLogEngineHook(string clientIdentifier, Dictionary<string, string?> extraInfo, DoryConnection doryConnection)
    : IDisposable
{
    private readonly GrayLogDoryClient grayLogDoryClient = new(clientIdentifier, doryConnection);

    public void HandleLog(string logString, string stackTrace, LogType type)
    {
        lock (grayLogDoryClient)
            grayLogDoryClient.Send(type.ToSyslogLevel() ?? SyslogLevel.Error, logString, stackTrace, extraInfo);
    }

    /// <summary>The handler for <see cref="Log.Written"/>.</summary>
    public void HandleWorldLog(LogType type, string text, object? source)
    {
        var (message, stackTrace) = EngineLogExt.SplitStackTrace(type, text);
        HandleLog(message, stackTrace, type);
    }

    public void Dispose() => grayLogDoryClient.Dispose();
}
