using System.Diagnostics;

/// <summary>./serve with a stand-in for dotnet, which prints what it would start.</summary>
public sealed class ServeScriptTests : IDisposable
{
    private const string Settings = "config/Server/ChangeInProduction/serverSystemConfig.json";

    private readonly TempFolder folder = new();
    private readonly Dictionary<string, string?> environment;

    public ServeScriptTests()
    {
        var root = Path.Combine(Application.FindContent(), "..");
        Directory.CreateDirectory(Path.Combine(folder.FullName, "tools"));
        foreach (var script in (string[])["serve", "tools/setup.sh"])
            File.Copy(Path.Combine(root, script), Path.Combine(folder.FullName, script));

        // Overwriting a copy of an executable file keeps it executable.
        var dotnet = Path.Combine(Directory.CreateDirectory(Path.Combine(folder.FullName, "bin")).FullName, "dotnet");
        File.Copy(Path.Combine(root, "serve"), dotnet);
        File.WriteAllText(
            dotnet,
            """
            #!/bin/sh
            [ "$1" != build ] || exec mkdir -p "$(dirname "$0")/../artifacts/bin/App/release"
            echo "config: $DUSKMIRE_CONFIG"
            """
        );
        environment = new()
        {
            ["PATH"] = Path.GetDirectoryName(dotnet) + Path.PathSeparator + Environment.GetEnvironmentVariable("PATH"),
            ["HOME"] = null,
            ["XDG_DATA_HOME"] = null,
            [ProcessShell.DataVariable] = null,
            [ProcessShell.ConfigVariable] = null,
        };
    }

    public void Dispose() => folder.Dispose();

    [Fact]
    public void WithoutAHomeItAsksForADataFolder()
    {
        Serve(exitCode: 1).ShouldContain(ProcessShell.DataVariable);
        environment[ProcessShell.DataVariable] = Path.Combine(folder.FullName, "data");
        Serve(exitCode: 0).ShouldContain($"config: {folder.FullName}/data/config:");
    }

    [Fact]
    public void TheOperatorsFileBeginsEmptyAndIsThenLeftAlone()
    {
        environment["HOME"] = folder.FullName;
        var settings = Path.Combine(folder.FullName, ".local/share/duskmire-server", Settings);
        Serve(exitCode: 0);
        Json.ParseObject(File.ReadAllText(settings))
            .ToString(Newtonsoft.Json.Formatting.None)
            .ShouldBe("""{"advertisedFrontendAddress":""}""");

        File.WriteAllText(settings, "mine");
        Serve(exitCode: 0);
        File.ReadAllText(settings).ShouldBe("mine");
    }

    private string Serve(int exitCode)
    {
        using var script = new ChildProcess(new ProcessStartInfo(Path.Combine(folder.FullName, "serve")), environment);
        script.WaitForExit().ShouldBe(exitCode, script.Output);
        return script.Output;
    }
}
