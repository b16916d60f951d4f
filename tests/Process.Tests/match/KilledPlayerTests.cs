/// <summary>As on a bad line, with a player whose process is killed.</summary>
public class KilledPlayerTests
{
    [Fact]
    public async Task WhoIsKilledInHisTurnComesBackAndFinishes()
    {
        using var server = new Peer("MatchTool", "serve", "7", "20");
        var port = (await server.Hears("port "))[5..];
        using var first = new Peer("MatchTool", "play", port, "0", "0", "0", "1000"); // slow enough for the other to be back in time
        using (var lost = new Peer("MatchTool", "play", port, "1", "0", "0", "1000000"))
        {
            await lost.Hears("asked");
            lost.Kill();
        }
        await server.Hears("left 1");
        using var back = new Peer("MatchTool", "play", port, "1", "0", "0");
        await back.Hears("asked");
        await server.Hears("ended");
        await back.Hears("ended");
        await first.Hears("ended");
    }
}
