using System.Diagnostics;

/// <summary>The program as a player starts it: a process of its own.</summary>
public class ProgramTests
{
    [Fact]
    public async Task AMatchIsToldToItsEnd()
    {
        var home = Directory.CreateTempSubdirectory("home");
        using var program = System.Diagnostics.Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "duskmire.dll")])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                Environment =
                {
                    ["HOME"] = home.FullName,
                    ["XDG_DATA_HOME"] = null,
                    ["DISPLAY"] = null,
                    ["WAYLAND_DISPLAY"] = null,
                },
            }
        )!;
        var stop = TestContext.Current.CancellationToken;
        var errors = program.StandardError.ReadToEndAsync(stop);
        var lines = (await program.StandardOutput.ReadToEndAsync(stop)).TrimEnd().Split('\n');
        await program.WaitForExitAsync(stop);
        home.Delete(recursive: true);
        program.ExitCode.ShouldBe(0, await errors);
        lines[^1].ShouldMatch(@" wins after \d+ turns$");
    }
}
