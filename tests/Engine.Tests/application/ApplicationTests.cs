public sealed class ApplicationTests : IDisposable
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    private const UnixFileMode OthersCanRead = OwnerOnly | UnixFileMode.GroupRead | UnixFileMode.OtherRead;

    private readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    private World Start() => new() { Application = { PersistentFolder = folder.FullName } };

    [Fact]
    public void PreferencesOutliveTheProgramOnceTheyAreSaved()
    {
        using (var first = Start())
        {
            var preferences = first.Application.Preferences;
            preferences.Set("name", "Ädda");
            preferences.Set("volume", 0.25f);
            preferences.Set("tries", 3);
            preferences.Save().ShouldBeTrue();
            Directory.GetFiles(folder.FullName).Length.ShouldBe(1);
        }
        using var second = Start();
        var kept = second.Application.Preferences;
        kept.GetText("name").ShouldBe("Ädda");
        kept.GetFloat("volume").ShouldBe(0.25f);
        kept.GetFloat("tries").ShouldBe(3);
        kept.GetInteger("name", 7).ShouldBe(7);
        kept.GetText("missing").ShouldBe("");
    }

    [Fact]
    public void SettingTheSameValuesAgainWritesNothing()
    {
        using (var first = Start())
            SetValues(first.Application.Preferences);
        using var second = Start();
        var preferences = second.Application.Preferences;
        var path = Path.Combine(folder.FullName, "preferences.json");
        File.Delete(path);

        SetValues(preferences);
        File.Exists(path).ShouldBeFalse();

        static void SetValues(Preferences preferences)
        {
            preferences.Set("name", "Ädda");
            preferences.Set("volume", 0.1f);
            preferences.Set("tries", 3);
            preferences.Save().ShouldBeTrue();
        }
    }

    [Fact]
    public void ABrokenFileIsKeptForRepair()
    {
        File.WriteAllText(Path.Combine(folder.FullName, "preferences.json"), "{ \"name\": ");
        using var world = Start();
        world.Application.Preferences.Set("name", "new");
        world.Application.Preferences.Save().ShouldBeTrue();
        File.ReadAllText(world.Application.Preferences.DamagedFile!).ShouldBe("{ \"name\": ");
    }

    [Fact]
    public void EveryDamagedFileIsKept()
    {
        var path = Path.Combine(folder.FullName, "preferences.json");
        string[] damaged = ["first {", "second {", "third {"];
        var kept = new List<string>();
        foreach (var text in damaged)
        {
            File.WriteAllText(path, text);
            using var world = Start();
            kept.Add(world.Application.Preferences.DamagedFile!);
        }

        kept.Select(File.ReadAllText).ShouldBe(damaged);
    }

    [Fact]
    public void AFileThatCannotBeReadIsNeverOverwritten()
    {
        var path = Path.Combine(folder.FullName, "preferences.json");
        File.WriteAllText(path, """{ "name": "old" }""");
        using var world = Start();
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            world.Application.Preferences.Set("name", "new");

        world.Application.Preferences.Save().ShouldBeFalse();

        world.Application.Preferences.UnreadableFile.ShouldBe(path);
        File.ReadAllText(path).ShouldBe("""{ "name": "old" }""");
    }

    [Fact]
    public void OnlyTheOwnerCanReadPreferences()
    {
        if (OperatingSystem.IsWindows())
            return;
        var path = Path.Combine(folder.FullName, "preferences.json");
        File.WriteAllText(path, """{ "name": "old" }""");
        File.SetUnixFileMode(path, OthersCanRead);
        using var world = Start();
        world.Application.Preferences.GetText("name").ShouldBe("old");
        File.GetUnixFileMode(path).ShouldBe(OwnerOnly);

        world.Application.Preferences.Set("name", "new");
        world.Application.Preferences.Save();
        File.GetUnixFileMode(path).ShouldBe(OwnerOnly);
    }

    [Fact]
    public void WithoutAFolderPreferencesLastAsLongAsTheWorld()
    {
        var preferences = new World().Application.Preferences;
        preferences.Set("tries", 3);
        preferences.GetInteger("tries").ShouldBe(3);
        preferences.Save().ShouldBeFalse();
    }

    private sealed class Listener(List<string> events) : Component
    {
        protected override void OnUpdate() => events.Add("update");

        protected override void OnApplicationPaused(bool paused) => events.Add(paused ? "paused" : "resumed");

        protected override void OnApplicationQuits() => events.Add("quits");

        protected override void OnDestroyed() => events.Add("destroyed");
    }

    [Fact]
    public void QuittingNotifiesEveryComponentOnce()
    {
        var events = new List<string>();
        using (var world = new World())
        {
            world.Add(new SceneObject { Components = [new Listener(events)] });
            world.Application.SetPaused(true);
            world.Application.SetPaused(false);
            world.Application.Quit();
            world.Application.HasEnded.ShouldBeFalse();
            world.Step(0.01);
            world.Application.HasEnded.ShouldBeTrue();
        }
        events.ShouldBe(["paused", "resumed", "update", "quits", "destroyed"]);
    }

    [Fact]
    public void TheMainLoopRunsUntilTheApplicationQuits()
    {
        using var world = new World(new Clock(runsByItself: true)) { Clock = { TargetRate = 1000 } };
        world.During(
            FramePhase.Draw,
            () =>
            {
                if (world.Clock.Frame == 5)
                    world.Application.Quit();
            }
        );
        MainLoop.Run(world);
        world.Clock.Frame.ShouldBe(5);
    }

    [Fact]
    public void ContentIsFoundAboveTheProgram() => Directory.Exists(new World().Application.ContentFolder).ShouldBeTrue();
}
