using System.Globalization;
using System.Text.RegularExpressions;
using LiteNetLib;

namespace Tarvel;

/// <summary>
/// Sends the UDP library's messages to our log instead of the console. The library has one hook for the whole process;
/// its threads carry the world that started them, so each message still reaches the right log.
/// </summary>
internal sealed partial class UdpLibraryLog : INetLogger
{
    private static readonly Logger logger = Logging.GetLogger(typeof(UdpTransport));

    /// <summary>The library's abbreviations for its parts, such as "[NM] " or "[S][MCAST] ".</summary>
    [GeneratedRegex(@"^(\[\w+\])+ ?")]
    private static partial Regex LeadingTags { get; }

    public void WriteNet(NetLogLevel level, string format, params object[] args)
    {
        if (World.CurrentOrNull is not { } world || ToFilterLevel(level) < LogFilter.Instance.CurrentLogLevel)
            return;

        // Anyone can cause a message with a junk datagram, without even connecting.
        if (!world.Get<Limit>().Lines.TryTake())
            return;
        var text = args is { Length: > 0 } ? string.Format(CultureInfo.InvariantCulture, format, args) : format;

        // Its class names and stack traces tell an operator nothing.
        text = LeadingTags.Replace(text.Split('\n', 2)[0], "");
        logger.Log(level is NetLogLevel.Error or NetLogLevel.Warning ? LogType.Warning : LogType.Log, text);
    }

    private static LogFilter.FilterLevel ToFilterLevel(NetLogLevel level) =>
        level switch
        {
            NetLogLevel.Error => LogFilter.FilterLevel.Error,
            NetLogLevel.Warning => LogFilter.FilterLevel.Warn,
            NetLogLevel.Info => LogFilter.FilterLevel.Info,
            _ => LogFilter.FilterLevel.Debug,
        };

    private sealed class Limit
    {
        public RateLimiter Lines { get; } = new(burst: 3, refillSeconds: 60);
    }
}
