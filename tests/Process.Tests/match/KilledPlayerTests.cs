/// <summary>A match between real processes, one of which is killed.</summary>
public class KilledPlayerTests
{
    private const string Forever = "1000000";

    [Fact]
    public async Task AClientKilledMidTurnRejoinsAndFinishes()
    {
        using var server = ChildProcess.StartTool("MatchTool", "serve", "7", "20");
        var port = (await server.WaitForNextLine("port "))[5..];
        using var first = ChildProcess.StartTool("MatchTool", "play", port, "0", "0", "0");
        using (var lost = ChildProcess.StartTool("MatchTool", "play", port, "1", "0", "0", Forever))
        {
            await lost.WaitForNextLine("asked");

            // Otherwise the match could be over before a busy machine has started the other again.
            first.WriteLine(Forever);
            lost.Send(ChildProcess.Signal.Kill);
        }
        await server.WaitForNextLine("left 1");
        using var back = ChildProcess.StartTool("MatchTool", "play", port, "1", "0", "0");
        await server.WaitForNextLine("sits 1");
        first.WriteLine("1000");
        await back.WaitForNextLine("asked");
        first.WriteLine("0");

        // The players first: they write a line for each action, so the time-out applies to an action and not to the whole match.
        await Task.WhenAll(back.WaitForNextLine("ended"), first.WaitForNextLine("ended"));
        await server.WaitForNextLine("ended");
    }
}
