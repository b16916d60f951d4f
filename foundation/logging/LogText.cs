using System.Globalization;
using System.Runtime.CompilerServices;

namespace Tarvel;

/// <summary>An interpolated log message. Its arguments are evaluated only if the logger will print it.</summary>
[InterpolatedStringHandler]
public ref struct LogText
{
    private DefaultInterpolatedStringHandler text;

    public LogText(int literalLength, int formattedCount, Logger logger, out bool isWanted)
        : this(literalLength, formattedCount, logger, LogType.Log, out isWanted) { }

    public LogText(int literalLength, int formattedCount, Logger logger, LogType type, out bool isWanted)
    {
        IsWanted = isWanted = logger.IsLogTypeAllowed(type);
        if (isWanted)
            text = new DefaultInterpolatedStringHandler(literalLength, formattedCount, CultureInfo.InvariantCulture);
    }

    internal bool IsWanted { get; }

    public void AppendLiteral(string part) => text.AppendLiteral(part);

    public void AppendFormatted<T>(T value) => text.AppendFormatted(value);

    public void AppendFormatted<T>(T value, string? format) => text.AppendFormatted(value, format);

    public void AppendFormatted<T>(T value, int alignment, string? format = null) => text.AppendFormatted(value, alignment, format);

    internal string Build() => text.ToStringAndClear();
}
