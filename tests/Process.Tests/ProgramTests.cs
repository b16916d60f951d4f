/// <summary>The program as a player starts it: server and client in one process.</summary>
public class ProgramTests
{
    [Fact]
    public void AMatchIsPlayedToItsEnd()
    {
        using var installation = new Installation(hasClient: true);
        using var program = installation.Start();
        program.WaitForExit().ShouldBe(0, program.Output);
        program.Output.ShouldMatch(@"(?m) wins after \d+ turns$");
    }
}
