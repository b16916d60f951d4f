using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Tarvel;

/// <summary>
/// A class's own logger. Keep it in a static field: it writes to the world that is current when it is called.
/// </summary>
public sealed class Logger
{
    private readonly LogType? firstFilter;
    private readonly LogType extendedLogFilterType;

    internal Logger(string name, LogType? firstFilter, LogType extendedLogFilterType)
    {
        Name = name;
        this.firstFilter = firstFilter;
        this.extendedLogFilterType = extendedLogFilterType;
    }

    public string Name { get; }

    /// <summary>The least severe type that this logger prints in the current world.</summary>
    public LogType FilterLogType
    {
        get
        {
            var levels = Logging.OfThisWorld;
            return levels.FilterOf.TryGetValue(this, out var filter) ? filter : firstFilter ?? levels.overrideLoggingLevel;
        }
        set => Logging.OfThisWorld.FilterOf[this] = value;
    }

    /// <summary>Exceptions always pass; a level of <see cref="LogType.Exception"/> lets nothing else through.</summary>
    public bool IsLogTypeAllowed(LogType type) => Engine.Log.Passes(type, FilterLogType);

    public void Log(object? message) => Log(LogType.Log, message);

    public void Log(LogType type, object? message)
    {
        if (IsLogTypeAllowed(type))
            Write(type, message?.ToString() ?? "Null");
    }

    /// <summary>Builds the text only if it will be printed.</summary>
    public void Log([InterpolatedStringHandlerArgument("")] LogText message)
    {
        if (message.IsWanted)
            Write(LogType.Log, message.Build());
    }

    /// <summary>Builds the text only if it will be printed.</summary>
    public void Log(LogType type, [InterpolatedStringHandlerArgument("", nameof(type))] LogText message)
    {
        if (message.IsWanted)
            Write(type, message.Build());
    }

    public void LogError(object? message) => Log(LogType.Error, message);

    public void LogError(string tag, object? message) => Log(LogType.Error, $"{tag}: {message ?? "Null"}");

    public void LogWarning(object? message) => Log(LogType.Warning, message);

    public void LogWarning(string tag, object? message) => Log(LogType.Warning, $"{tag}: {message ?? "Null"}");

    /// <summary>Logs in development builds. Release builds leave out the whole call.</summary>
    [Conditional("DEBUG")]
    public void LogDev([InterpolatedStringHandlerArgument("")] LogText message) => Log(message);

    /// <inheritdoc cref="LogDev(LogText)"/>
    [Conditional("DEBUG")]
    public void LogDev(object? message) => Log(message);

    /// <summary>Always printed, whatever the level.</summary>
    public void LogException(Exception exception)
    {
        World.Current.Log.Exception(exception);
        Logging
            .OfThisWorld.logHandlersPerLogType[(int)LogType.Exception]
            ?.Invoke(exception.Message, exception.StackTrace ?? "", LogType.Exception);
    }

    private void Write(LogType type, string text)
    {
        World.Current.Log.Write(type, $"{Name}: {text}");
        if (extendedLogFilterType == LogType.Exception || type > extendedLogFilterType)
            return;
        if (Logging.OfThisWorld.logHandlersPerLogType[(int)type] is { } hooks)
            hooks(text, new StackTrace(2, true).ToString(), type);
    }
}
