namespace Tarvel.Infrastructure;

/// <summary>Changes <see cref="Log.FilterLogType"/> of the current world until it is disposed.</summary>
public sealed class LogSilencer : IDisposable
{
    private readonly Log log = World.Current.Log;
    private readonly LogType previous;

    public LogSilencer(LogType filterLogType)
    {
        previous = log.FilterLogType;
        log.FilterLogType = filterLogType;
    }

    public void Dispose() => log.FilterLogType = previous;
}
