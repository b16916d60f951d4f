/// <summary>Real processes over real UDP, with 5 % loss and 50 ms each way.</summary>
public class PeerTests
{
    [Fact]
    public async Task PlayersOnABadLineSeeEveryStateInTimeAndOneThatIsKilledVanishes()
    {
        using var server = new Peer("NetworkTool", "serve");
        var port = (await server.WaitForLine("port "))[5..];
        Peer[] players = [.. Enumerable.Range(0, 3).Select(_ => new Peer("NetworkTool", "play", port, "50", "5"))];
        try
        {
            // Each has had messages of up to 130,000 bytes back, and compared the server's state with its own 8 times.
            foreach (var player in players)
                await player.WaitForLine("played");
            foreach (var player in players)
                await player.WaitForLine("others 2");
            players[0].Kill();
            await players[1].WaitForLine("others 1");
            await players[2].WaitForLine("others 1");
        }
        finally
        {
            foreach (var player in players)
                player.Dispose();
        }
    }
}
