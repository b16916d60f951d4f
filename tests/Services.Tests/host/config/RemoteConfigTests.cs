/// <summary>
/// Checks how a server treats configuration files that are missing, broken or misspelt, at the
/// start and on a reload. Write puts a file into a temporary folder, and Start adds that folder to
/// the server's configuration folders. Results are read from the exit code, the log and the loaded
/// configuration.
/// </summary>
public class RemoteConfigTests : HostTest
{
    private const string NoAdverts = """{ "version": 1, "config": { "adverts": {} } }""";

    /// <summary>
    /// A null text stands for a missing file, which is no error, and a leading byte-order mark is
    /// accepted. Broken JSON, a list in place of an object and missing content each end the start.
    /// </summary>
    [Theory]
    [InlineData("advertConfig.json", null, true)]
    [InlineData("advertConfig.json", "\uFEFF" + NoAdverts, true)]
    [InlineData("advertConfig.json", "{", false)]
    [InlineData("advertConfig.json", """{ "version": 1, "config": [] }""", false)]
    [InlineData("storeConfig.json", """{ "version": 1, "config": {} }""", false)]
    [InlineData("storeMetaConfig.json", "{}", false)]
    public void OnlyAnInvalidFileEndsTheStart(string name, string? text, bool startsServer)
    {
        using var folder = new TempFolder();
        var path = Write(folder, name, text);

        var server = Start(folder);

        server.World.Application.ExitCode.ShouldBe(startsServer ? 0 : 1);
        Cluster.Errors.Exists(line => line.StartsWith($"{path} cannot be read")).ShouldBe(!startsServer);
        // A missing file leaves Config null, while an empty list of adverts gives a count of 0.
        if (startsServer)
            server.Get(() => AdvertConfigManager.Instance.Config?.Adverts.Count).ShouldBe(text is null ? null : 0);
    }

    [Theory]
    [InlineData("advertConfig.json", "targetId")]
    [InlineData("storeConfig.json", "basePrice")]
    [InlineData("storeMetaConfig.json", "frequency")]
    public void AMisspeltKeyIsReported(string name, string key)
    {
        using var folder = new TempFolder();
        // The shipped file with one key renamed stays valid JSON, so the server starts and only
        // logs the unknown member.
        var text = File.ReadAllText(Path.Combine(Application.FindContent(), ServerSystemConfig.changeInProductionSubPath, name));
        Write(folder, name, text.Replace(key, "typo"));

        Start(folder).World.Application.ExitCode.ShouldBe(0);

        Cluster.LogLines.ShouldContain(line => line.Contains($"{name}: Could not find member 'typo'"));
    }

    [Fact]
    public void AReloadOfAnInvalidFileChangesNothing()
    {
        using var folder = new TempFolder();
        var path = Write(folder, "advertConfig.json", null);
        var server = Start(folder);
        // There is no configuration at first. The first reload fails, the second loads one, and
        // the third fails but must leave it in place, which makes two errors.
        Reload("{");
        Reload(NoAdverts);
        Reload("{");

        server.World.Application.ExitCode.ShouldBe(0);
        server.Get(() => AdvertConfigManager.Instance.Config).ShouldNotBeNull();
        Cluster.Errors.Count(line => line.Contains($"{path} cannot be read")).ShouldBe(2);

        void Reload(string text)
        {
            Write(folder, "advertConfig.json", text);
            Ask(ConnectToMonitor(server), "adminCommand", parameters: new { command = "reloadadvertconfig" });
            // The steps give the reload time to finish before the next one replaces the file.
            Cluster.Step(5);
        }
    }

    private TestServer Start(TempFolder configFolder)
    {
        var server = Cluster.StartServer(world => world.Application.ConfigFolders.Add(configFolder.FullName));
        // A few steps let the loading finish, so that its errors and exit code can be checked.
        Cluster.Step(5);
        return server;
    }

    /// <param name="text">Null makes a folder in the file's place. Without it, the shipped file would be used.</param>
    private static string Write(TempFolder folder, string name, string? text)
    {
        var path = Path.Combine(folder.FullName, ServerSystemConfig.changeInProductionSubPath, name);
        if (text is null)
        {
            Directory.CreateDirectory(path);
            return path;
        }
        // An earlier call with null may have left a folder here, and a file cannot be written over
        // it.
        if (Directory.Exists(path))
            Directory.Delete(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }
}
