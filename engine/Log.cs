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

    public void Write(LogType type, string text, object? source = null) => Written?.Invoke(type, text, source);

    public void Exception(Exception exception, object? source = null) => Write(LogType.Exception, exception.ToString(), source);
}
