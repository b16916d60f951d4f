using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>What Raylib and the graphics driver complain of, in the log of the world that made the call.</summary>
internal static unsafe class RaylibLog
{
    [ThreadStatic]
    private static List<string>? collected;

    /// <summary>Runs a call and returns the complaints made during it.</summary>
    public static List<string> Collect(Action call)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Hear);
        var complaints = collected = [];
        try
        {
            call();
        }
        finally
        {
            collected = null;
        }
        return complaints;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* format, sbyte* arguments)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (collected is not null)
            collected.Add(text);
        else
            World.CurrentOrNull?.Log.Write(level >= (int)TraceLogLevel.Error ? LogType.Error : LogType.Warning, text);
    }
}
