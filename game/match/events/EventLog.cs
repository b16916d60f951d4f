using Events;

/// <summary>
/// What a match tells: lines of text for people who follow its rules, and events that every seat plays on its board.
/// While it is paused the rules only try something out, and nobody hears of it.
/// </summary>
public sealed partial class EventLog
{
    private const int width = 4;

    private static readonly Logger Lines = Logging.GetLogger(typeof(EventLog));

    public enum VerboseLevel
    {
        Full,
        Minimal,
        Error,
        AITest,
    }

    private readonly List<SyncableEvent> messages = [];
    private bool m_IsEnabled = true;
    private Board? m_OwningBoard;

    /// <summary>Where the lines go. Nobody listening means that none is ever written out.</summary>
    public Action<VerboseLevel, string>? Writer { get; set; }

    /// <summary>Matches that nobody watches leave out the events.</summary>
    public bool KeepsEvents { get; set; } = true;

    public int IndentLevel { get; set; }

    /// <summary>A line of comment would be written now.</summary>
    public bool WritesText => m_IsEnabled && Writer is not null;

    public bool HasEvents => messages.Count > 0;

    private bool Records => m_IsEnabled && KeepsEvents;

    /// <summary>Lets the world's log have the lines, unless somebody else takes them.</summary>
    public void WriteToWorld() =>
        Writer ??= static (level, line) =>
            Lines.Log(
                level switch
                {
                    VerboseLevel.Error => LogType.Error,
                    VerboseLevel.Minimal => LogType.Log,
                    _ => LogType.Warning,
                },
                line
            );

    public void SetOwningBoard(Board owner) => m_OwningBoard = owner;

    public bool SetLoggingState(bool state)
    {
        var before = m_IsEnabled;
        m_IsEnabled = state;
        return before;
    }

    /// <summary>Nothing is told until the scope ends, however it ends.</summary>
    public PauseScope Pause() => new(this);

    public IndentScope Indent(int increment = 1) => new(this, increment);

    /// <summary>Errors and the AI's thoughts are written also while the log is paused.</summary>
    public void Log(string message, VerboseLevel type)
    {
        if (Writer is null || (!m_IsEnabled && type is VerboseLevel.Full or VerboseLevel.Minimal))
            return;
        var lobby = m_OwningBoard?.ActiveMatch?.LobbyId;
        var prefix = lobby is null ? "" : $"[{lobby[..Math.Min(8, lobby.Length)]}] ";
        Writer(type, $"{new string(' ', IndentLevel * width)}{prefix}{message}");
    }

    /// <summary>A line about what an AI thinks; its text is built only if somebody reads it.</summary>
    public void LogThought([System.Runtime.CompilerServices.InterpolatedStringHandlerArgument("")] MatchText thought)
    {
        if (thought.IsWanted)
            Log(thought.Build(), VerboseLevel.AITest);
    }

    /// <summary>All events since the last time, for the seats.</summary>
    public List<SyncableEvent> Flush()
    {
        List<SyncableEvent> flushed = [.. messages];
        messages.Clear();
        return flushed;
    }

    public readonly struct IndentScope : IDisposable
    {
        private readonly EventLog owner;
        private readonly int offset;

        public IndentScope(EventLog logger, int increment = 1)
        {
            owner = logger;
            offset = increment;
            logger.IndentLevel += increment;
        }

        public void Dispose() => owner.IndentLevel -= offset;
    }

    public readonly struct PauseScope(EventLog log) : IDisposable
    {
        private readonly bool before = log.SetLoggingState(false);

        public void Dispose() => log.SetLoggingState(before);
    }
}
