using System.Runtime.InteropServices;

namespace Tarvel.Infrastructure;

/// <summary>Sends and handles SIGQUIT, which asks for a <see cref="StackDump"/>.</summary>
internal static class QuitSignal
{
    private const int Number = 3;
    private const nint DefaultAction = 0;
    private const nint IgnoreAction = 1;

    private static bool IsSupported => OperatingSystem.IsLinux() || OperatingSystem.IsMacOS();

    /// <summary>Registers a handler. Call it before the process first uses the console or another signal.</summary>
    public static PosixSignalRegistration Handle(Action<PosixSignalContext> handler)
    {
        // A script that starts a process in the background makes it ignore SIGQUIT, and .NET then installs no handler.
        if (IsSupported && SetAction(Number, DefaultAction) is not (DefaultAction or IgnoreAction) and var installed)
            SetAction(Number, installed);
        return PosixSignalRegistration.Create(PosixSignal.SIGQUIT, handler);
    }

    /// <summary>Sends the signal to this process, on systems that have it. It needs no "kill" program, which a bare container lacks.</summary>
    public static void Raise()
    {
        if (IsSupported)
            _ = Send(Environment.ProcessId, Number);
    }

    [DllImport("libc", EntryPoint = "signal")]
    private static extern nint SetAction(int signal, nint action);

    [DllImport("libc", EntryPoint = "kill")]
    private static extern int Send(int processId, int signal);
}
