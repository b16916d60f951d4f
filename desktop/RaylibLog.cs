using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>Captures the warnings of Raylib and the graphics driver, so that the calling world can log them.</summary>
internal static unsafe class RaylibLog
{
    [ThreadStatic]
    private static List<string>? collected;

    /// <summary>Runs a call and returns the complaints made during it.</summary>
    public static List<string> Collect(Action call)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&OnLog);
        var warnings = collected = [];
        try
        {
            call();
        }
        finally
        {
            collected = null;
        }
        return warnings;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnLog(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (collected is not null)
            collected.Add(text);
        else
            World.CurrentOrNull?.Log.Write(level >= (int)TraceLogLevel.Error ? LogType.Error : LogType.Warning, text);
    }
}
