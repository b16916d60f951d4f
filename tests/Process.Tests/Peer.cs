using System.Collections.Concurrent;
using System.Diagnostics;
using Program = System.Diagnostics.Process;

/// <summary>A tool's process. Unlike <see cref="ChildProcess"/>, it consumes the output, so each wait sees only later lines.</summary>
public sealed class Peer : IDisposable
{
    private static readonly TimeSpan OutputTimeout = TimeSpan.FromMinutes(3);

    private readonly Program process;
    private readonly string command;

    /// <summary>The output that has been consumed, and all errors.</summary>
    private readonly ConcurrentQueue<string> transcript = new();

    public Peer(string tool, params string[] arguments)
    {
        command = string.Join(' ', [tool, .. arguments]);
        process = Program.Start(
            new ProcessStartInfo("dotnet", [ChildProcess.FindProgram(tool, tool), .. arguments])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        process.ErrorDataReceived += (_, line) => transcript.Enqueue(line.Data ?? "");
        process.BeginErrorReadLine();
    }

    /// <summary>Waits for the next line with this beginning. Throws if a line starts with "failed".</summary>
    public async Task<string> WaitForLine(string beginning)
    {
        while (true)
        {
            string? line;
            try
            {
                line = await process.StandardOutput.ReadLineAsync().WaitAsync(OutputTimeout);
            }
            catch (TimeoutException)
            {
                throw CreateFailure($"fell silent after {process.TotalProcessorTime.TotalSeconds:F1} s of processor time");
            }
            if (line is null)
            {
                await process.WaitForExitAsync().WaitAsync(OutputTimeout);
                throw CreateFailure($"ended with exit code {process.ExitCode}");
            }

            transcript.Enqueue(line);
            if (line.StartsWith(beginning))
                return line;
            if (line.StartsWith("failed"))
                throw CreateFailure("failed");
        }

        InvalidOperationException CreateFailure(string what) =>
            new($"'{command}' {what} before it said '{beginning}':\n{string.Join('\n', transcript)}");
    }

    public void WriteLine(string line) => process.StandardInput.WriteLine(line);

    public void Kill() => process.Kill();

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }
}
