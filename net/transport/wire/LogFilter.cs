namespace Tarvel;

/// <summary>How much of what the UDP library reports reaches the log of a world.</summary>
public sealed class LogFilter
{
    public enum FilterLevel
    {
        Developer,
        Debug,
        Info,
        Warn,
        Error,
        Fatal,
    }

    public static LogFilter Instance => World.Current.Get<LogFilter>();

    /// <summary>The least severe level that is logged.</summary>
    public FilterLevel CurrentLogLevel { get; set; } = FilterLevel.Warn;
}
