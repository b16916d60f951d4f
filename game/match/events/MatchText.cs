using System.Globalization;
using System.Runtime.CompilerServices;

/// <summary>An interpolated line of the match log. Its parts are formatted only if the log has a writer.</summary>
[InterpolatedStringHandler]
public ref struct MatchText
{
    private DefaultInterpolatedStringHandler text;

    public MatchText(int literalLength, int formattedCount, Player player, out bool isWanted)
    {
        isWanted = player.board.EventLog.WritesText;
        IsWanted = isWanted;
        if (isWanted)
            text = new DefaultInterpolatedStringHandler(literalLength, formattedCount, CultureInfo.InvariantCulture);
    }

    public MatchText(int literalLength, int formattedCount, EventLog log, out bool isWanted)
    {
        isWanted = log.Writer is not null;
        IsWanted = isWanted;
        if (isWanted)
            text = new DefaultInterpolatedStringHandler(literalLength, formattedCount, CultureInfo.InvariantCulture);
    }

    internal bool IsWanted { get; }

    public void AppendLiteral(string part) => text.AppendLiteral(part);

    public void AppendFormatted<T>(T value) => text.AppendFormatted(value);

    internal string Build() => text.ToStringAndClear();
}
