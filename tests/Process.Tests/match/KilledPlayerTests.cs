/// <summary>As on a bad line, with a player whose process is killed.</summary>
public class KilledPlayerTests
{
    [Fact]
    public async Task AClientKilledMidTurnRejoinsAndFinishes()
    {
        using var server = new Peer("MatchTool", "serve", "7", "20");
        var port = (await server.WaitForLine("port "))[5..];
        using var first = new Peer("MatchTool", "play", port, "0", "0", "0", "1000"); // slow enough for the other to be back in time
        using (var lost = new Peer("MatchTool", "play", port, "1", "0", "0", "1000000"))
        {
            await lost.WaitForLine("asked");
            lost.Kill();
        }
        await server.WaitForLine("left 1");
        using var back = new Peer("MatchTool", "play", port, "1", "0", "0");
        await back.WaitForLine("asked");
        await server.WaitForLine("ended");
        await back.WaitForLine("ended");
        await first.WaitForLine("ended");
    }
}
