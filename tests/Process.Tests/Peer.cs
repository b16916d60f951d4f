using System.Diagnostics;
using Program = System.Diagnostics.Process;

/// <summary>A tool's process. Unlike <see cref="ChildProcess"/>, it consumes the output, so each wait sees only later lines.</summary>
public sealed class Peer : IDisposable
{
    private static readonly TimeSpan OutputTimeout = TimeSpan.FromSeconds(120);

    private readonly Program process;

    public Peer(string tool, params string[] arguments)
    {
        var program = ChildProcess.FindProgram(tool, tool);
        process = Program.Start(
            new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardInput = true, RedirectStandardOutput = true }
        )!;
    }

    /// <summary>Waits for the next line with this beginning. Throws if a line starts with "failed".</summary>
    public async Task<string> WaitForLine(string beginning)
    {
        while (true)
        {
            var line =
                await process.StandardOutput.ReadLineAsync().WaitAsync(OutputTimeout)
                ?? throw new InvalidOperationException($"The process ended before it said '{beginning}'");
            if (line.StartsWith(beginning))
                return line;
            if (line.StartsWith("failed"))
                throw new InvalidOperationException(line);
        }
    }

    public void WriteLine(string line) => process.StandardInput.WriteLine(line);

    public void Kill() => process.Kill();

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }
}
