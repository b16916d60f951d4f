/// <summary>
/// Sends admin commands as text to the monitor and service sockets and compares the replies. Run
/// flattens a reply to one string, so one table of cases covers output and errors alike. The nested
/// Commands class adds two commands for the tests, called by the names in their attributes.
/// </summary>
public class AdminCommandTests : HostTest
{
    /// <summary>
    /// Quotes group words and may open inside one: d"e becomes "de", even without a closing quote.
    /// </summary>
    [Theory]
    [InlineData("testecho a \"b c\"  d\"e", "a|b c|de")]
    [InlineData("testthrow with arguments", "2: Exception running command")]
    [InlineData("  ", "1: Command not found")]
    [InlineData("help", "1: Command not found")]
    [InlineData("setlogginglevel", "Expected 1/2 arguments - [logger] [logLevel]")]
    [InlineData("setlogginglevel warning", "Set override logging level to Warning")]
    [InlineData("setlogginglevel loud", "Unknown log level: loud")]
    [InlineData("setlogginglevel log nobody", "")]
    [InlineData("setlogginglevel 3 tarvel.networkserver", "Set tarvel.networkserver logging level to Log")]
    [InlineData("setenginenetlogginglevel debug", "Set EngineNet logging level to Debug")]
    public void BothServersRunCommands(string command, string expected)
    {
        var server = Cluster.StartServer();
        Run(ConnectToMonitor(server), command).ShouldBe(expected);
        Run(ConnectToServices(server), command).ShouldBe(expected);
    }

    /// <summary>
    /// With a backend running, the server refuses to reload the file.
    /// </summary>
    [Fact]
    public void APushedConfigurationIsNotReloadedFromItsFile()
    {
        Cluster.StartBackend();
        Run(ConnectToMonitor(Cluster.StartServer()), "reloadstoreconfig").ShouldBe("Can only reload config in mock mode");
    }

    private string Run(RawRpcPeer peer, string command)
    {
        var reply = Ask(peer, "adminCommand", parameters: new { command });
        // Logged lines are joined with "|", so a command that logs nothing gives an empty string.
        return reply["error"] is { } error ? $"{error["code"]}: {error["message"]}" : string.Join('|', reply["result"]!.Values<string>());
    }

    public static class Commands
    {
        [Command("testecho", "Writes its arguments")]
        public static void Echo(string[] args, AdminCommandManager manager, CommandContext context) => args.ForEach(context.Log);

        /// <summary>
        /// The caller sees only code 2 and a general message, not the exception's own text.
        /// </summary>
        [Command("testthrow", "Throws")]
        public static void Throw(AdminCommandManager manager, CommandContext context) => throw new InvalidOperationException();
    }
}
