namespace GrayLog;

/// <summary>Converts messages of the engine log to the fields of GELF.</summary>
internal static class EngineLogExt
{
    /// <summary>Returns null for a value that is not a member of <see cref="LogType"/>.</summary>
    public static SyslogLevel? ToSyslogLevel(this LogType type) =>
        type switch
        {
            LogType.Error or LogType.Exception => SyslogLevel.Error,
            LogType.Assert => SyslogLevel.Emergency,
            LogType.Warning => SyslogLevel.Warning,
            LogType.Log => SyslogLevel.Informational,
            _ => null,
        };

    /// <summary>Separates the first line of a logged exception from the rest. Other messages have no stack trace.</summary>
    public static (string Message, string StackTrace) SplitStackTrace(LogType type, string text) =>
        type == LogType.Exception && text.Split('\n', 2) is [var message, var stackTrace] ? (message, stackTrace) : (text, "");
}
