using System.Diagnostics;
using Program = System.Diagnostics.Process;

/// <summary>Real processes over real UDP, with 5 % loss and 50 ms each way.</summary>
public class PeerTests
{
    [Fact]
    public async Task PlayersOnABadLineSeeEveryStateInTimeAndOneThatIsKilledVanishes()
    {
        using var server = new Peer("serve");
        var port = (await server.Hears("port "))[5..];
        Peer[] players = [.. Enumerable.Range(0, 3).Select(_ => new Peer("play", port, "50", "5"))];
        try
        {
            // Each has had messages of up to 130,000 bytes back, and compared the server's state with its own 8 times.
            foreach (var player in players) await player.Hears("played");
            foreach (var player in players) await player.Hears("others 2");
            players[0].Kill();
            await players[1].Hears("others 1");
            await players[2].Hears("others 1");
        }
        finally
        {
            foreach (var player in players) player.Dispose();
        }
    }

    private sealed class Peer : IDisposable
    {
        private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

        private readonly Program process;

        public Peer(params string[] arguments)
        {
            var program = Path.Combine(AppContext.BaseDirectory, "../../NetworkTool/debug/NetworkTool.dll");
            process = Program.Start(new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        }

        /// <summary>Waits for a line that begins like this.</summary>
        public async Task<string> Hears(string beginning)
        {
            while (true)
            {
                var line = await process.StandardOutput.ReadLineAsync().WaitAsync(Patience) ?? throw new InvalidOperationException($"The process ended before it said '{beginning}'");
                if (line.StartsWith(beginning)) return line;
                if (line.StartsWith("failed")) throw new InvalidOperationException(line);
            }
        }

        public void Kill() => process.Kill();

        public void Dispose()
        {
            process.Kill();
            process.Dispose();
        }
    }
}
