namespace Engine;

public enum LogType
{
    Error,
    Assert,
    Warning,
    Log,
    Exception,
}

/// <summary>Receives all log messages of a world. Handlers run on the thread that logs.</summary>
public sealed class Log
{
    public event Action<LogType, string, object?>? Written;

    /// <summary>The least severe type that is written.</summary>
    public LogType FilterLogType { get; set; } = LogType.Log;

    /// <summary>
    /// Returns whether a filter lets a type through. Exceptions always pass, and as a filter they let nothing else through.
    /// </summary>
    public static bool Passes(LogType type, LogType filter) => type == LogType.Exception || (filter != LogType.Exception && type <= filter);

    public void Write(LogType type, string text, object? source = null)
    {
        if (Passes(type, FilterLogType))
            Written?.Invoke(type, text, source);
    }

    public void Exception(Exception exception, object? source = null) => Write(LogType.Exception, exception.ToString(), source);
}
