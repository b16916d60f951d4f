/// <summary>The program as a player starts it: server and client in one process.</summary>
public class ProgramTests
{
    [Fact]
    public void AClientWithoutADisplaySaysSoAndFails()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems always have a display");
        using var installation = new Installation(hasClient: true);
        installation.Environment["DISPLAY"] = "";
        using var program = installation.Start();
        program.WaitForExit().ShouldBe(1, program.Output);
        program.Output.ShouldContain("There is no display here");
    }
}
