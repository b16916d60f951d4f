/// <summary>A server and its players as processes of their own, over real UDP.</summary>
public class LossyConnectionMatchTests
{
    [Fact]
    public async Task LatencyAndLossDoNotChangeTheMatch()
    {
        var matches = await Task.WhenAll(Play("0", "0"), Play("50", "5"));
        matches[0].ShouldMatch("^ended: .* wins after [1-9][0-9]* turns, [0-9A-F]{8}$");
        matches[1].ShouldBe(matches[0]);

        static async Task<string> Play(string delay, string loss)
        {
            using var server = ChildProcess.StartTool("MatchTool", "serve", "7", "20");
            var port = (await server.WaitForNextLine("port "))[5..];
            using var first = ChildProcess.StartTool("MatchTool", "play", port, "0", delay, loss);
            using var second = ChildProcess.StartTool("MatchTool", "play", port, "1", delay, loss);

            // The players first: they write a line for each action, so the time-out applies to an action and not to the whole match.
            await Task.WhenAll(first.WaitForNextLine("ended"), second.WaitForNextLine("ended"));
            return await server.WaitForNextLine("ended");
        }
    }
}
