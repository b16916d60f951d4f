/// <summary>As on a bad line, with a player whose process is killed.</summary>
public class KilledPlayerTests
{
    private const string Forever = "1000000";

    [Fact]
    public async Task AClientKilledMidTurnRejoinsAndFinishes()
    {
        using var server = new Peer("MatchTool", "serve", "7", "20");
        var port = (await server.WaitForLine("port "))[5..];
        using var first = new Peer("MatchTool", "play", port, "0", "0", "0");
        using (var lost = new Peer("MatchTool", "play", port, "1", "0", "0", Forever))
        {
            await lost.WaitForLine("asked");

            // Otherwise the match could be over before a busy machine has started the other again.
            first.WriteLine(Forever);
            lost.Kill();
        }
        await server.WaitForLine("left 1");
        using var back = new Peer("MatchTool", "play", port, "1", "0", "0");
        await server.WaitForLine("sits 1");
        first.WriteLine("1000");
        await back.WaitForLine("asked");
        first.WriteLine("0");

        // The players first: they write a line for each action, so the time-out applies to an action and not to the whole match.
        await Task.WhenAll(back.WaitForLine("ended"), first.WaitForLine("ended"));
        await server.WaitForLine("ended");
    }
}
