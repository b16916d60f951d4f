using System.Diagnostics;

/// <summary>A program of the cluster that can be killed and started again. What it writes is appended to a log file.</summary>
/// <param name="command">The program's assembly and its arguments.</param>
internal sealed class ClusterProcess(string name, string logFolder, Dictionary<string, string?> environment, params string[] command)
    : IDisposable
{
    private readonly StreamWriter log = new(Path.Combine(logFolder, $"{name}.log"), append: true) { AutoFlush = true };
    private readonly Clock clock = new(runsByItself: true);
    private ChildProcess? process;

    /// <summary>Raised on another thread for each line of output.</summary>
    public event Action<string>? LineWritten;

    public string Name => name;

    public bool IsRunning => process is { HasExited: false };

    /// <summary>Call it on the main thread: Linux sends the process SIGTERM when the thread that started it ends.</summary>
    public void Start()
    {
        process?.Dispose();

        // In a session of its own it does not get Ctrl-C, so the backend can outlast the servers that still save to it.
        var start = new ProcessStartInfo("setsid", ["setpriv", "--pdeathsig", "TERM", "dotnet", .. command]);
        process = new ChildProcess(start, environment, WriteLine);
    }

    /// <inheritdoc cref="ChildProcess.WaitFor"/>
    public string WaitFor(string text) => process!.WaitFor(text);

    /// <inheritdoc cref="ChildProcess.WaitForExit"/>
    public int WaitForExit() => process!.WaitForExit();

    /// <summary>Asks the process to shut down in order, and returns at once.</summary>
    public void RequestStop()
    {
        if (IsRunning)
            process!.Send(ChildProcess.Signal.Terminate);
    }

    public void Kill()
    {
        process?.Dispose();
        process = null;
    }

    public void Dispose()
    {
        Kill();
        log.Dispose();
    }

    private void WriteLine(string line)
    {
        log.WriteLine($"{clock.UtcNow:HH:mm:ss.fff} {line}");
        LineWritten?.Invoke(line);
    }
}
