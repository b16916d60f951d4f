/// <summary>Real processes over real UDP, with 5 % loss and 50 ms each way.</summary>
public class PeerTests
{
    [Fact]
    public async Task PlayersOnALossyConnectionSeeEveryStateAndAKilledOneVanishes()
    {
        using var server = ChildProcess.StartTool("NetworkTool", "serve");
        var port = (await server.WaitForNextLine("port "))[5..];
        ChildProcess[] players = [.. Enumerable.Range(0, 3).Select(_ => ChildProcess.StartTool("NetworkTool", "play", port, "50", "5"))];
        try
        {
            // Each has had messages of up to 130,000 bytes back, and compared the server's state with its own 8 times.
            foreach (var player in players)
                await player.WaitForNextLine("played");
            foreach (var player in players)
                await player.WaitForNextLine("others 2");
            players[0].Send(ChildProcess.Signal.Kill);
            await players[1].WaitForNextLine("others 1");
            await players[2].WaitForNextLine("others 1");
        }
        finally
        {
            foreach (var player in players)
                player.Dispose();
        }
    }
}
