using System.Diagnostics;

/// <summary>A virtual X display for one window, with a keyboard.</summary>
internal sealed class XDisplay : IDisposable
{
    // The server picks a free display number, and writes it when it accepts connections. With -r no key repeats, however long a
    // busy machine takes to release it.
    private readonly ChildProcess server = new(
        new ProcessStartInfo("sh", ["-c", "exec Xvfb -displayfd 1 -screen 0 1280x720x24 -nolisten tcp -noreset -r 2>/dev/null"])
    );

    public string Name => ":" + server.WaitFor("");

    /// <summary>Types a text into the game's window, and presses Return.</summary>
    public void TypeLine(string text)
    {
        var start = new ProcessStartInfo("xdotool", ["search", "--name", "Duskmire", "windowfocus", "--sync", "type", text + "\r"]);
        using var keyboard = new ChildProcess(start, new() { ["DISPLAY"] = Name });
        if (keyboard.WaitForExit() != 0)
            throw new InvalidDataException($"Could not type into the window: {keyboard.Output}");
    }

    /// <summary>Ends the display under its window, as the end of a desktop session does.</summary>
    public void End() => server.Send(ChildProcess.Signal.Terminate); // a killed server would leave its socket behind

    public void Dispose()
    {
        if (!server.HasExited)
            End();
        server.WaitForExit();
        server.Dispose();
    }
}
