/// <summary>The game starts, fetches, loses its server and starts again, over the files that the bundle tool made.</summary>
public class VexilFSTests : WorldTest
{
    private const string Build = "linux/desktop/en/1.0";
    private static readonly VexilFSAssetReference BuiltIn = new("base", "cards/ember.txt");
    private static readonly VexilFSAssetReference Remote = new("extra", "kiln.txt");
    private readonly TempFolder folder = new();
    private readonly ContentServer server;

    public VexilFSTests()
    {
        Author("base/cards/ember.txt", "Ember");
        Author("extra/kiln.txt", "Kiln");
        Author("bundles.json", """{"extra":{"InAppBundle":false,"DownloadPriority":5}}""");
        Publish();
        server = new ContentServer(Path.Combine(folder.FullName, "server"));
        StartAgain(World);
    }

    private VexilFS Files => VexilFS.Instance;

    private string CachedBundle => Path.Combine(folder.FullName, "persistent", "cache", "Bundles", "extra");

    private void Author(string name, string text)
    {
        var path = Path.Combine(folder.FullName, "source", name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private void Publish() => BundleBuilder.Build(Path.Combine(folder.FullName, "source"), folder.FullName, Build);

    private void StartAgain(World world)
    {
        world.Application.ContentFolder = folder.FullName;
        world.Application.PersistentFolder = Path.Combine(folder.FullName, "persistent");
        world.Web.Handler = server;
    }

    /// <summary>Simulates a restart of the program over the same files.</summary>
    private World.Scope Restart(out World world)
    {
        world = new World();
        world.Log.Written += (type, text, _) => Lines.Add($"{type}: {text}");
        StartAgain(world);
        return world.Enter();
    }

    private void Start(VexilFSMode mode = VexilFSMode.REMOTE, bool remoteOnlineOnly = true)
    {
        var streaming = mode == VexilFSMode.SIMULATED ? "source" : "program";
        Files.Initialise(new(mode, "http://content/", "secret", "linux", "desktop", "en", "1.0", streaming, "cache"), remoteOnlineOnly);
        StepUntil(() =>
            Files.Status is not (VexilFSStatus.INITIALISED or VexilFSStatus.DOWNLOADED_INDEX_POINTER or VexilFSStatus.DOWNLOADED_INDEX)
        );
    }

    private static void StepUntil(Func<bool> condition) => World.Current.StepUntil(condition, frameSeconds: 0.02, maxFrames: 100);

    private string? Read(VexilFSAssetReference reference)
    {
        var asset = Files.GetAsset(reference);
        StepUntil(asset.IsAcquisitionComplete);
        if (asset.Status == VexilFSAssetStatusCode.MISSING)
            return null;
        var text = asset.GetAsset<string>();
        asset.ReleaseAsset();
        return text;
    }

    [Fact]
    public void ShippedBundlesAreNotDownloaded()
    {
        Start();
        Files.Status.ShouldBe(VexilFSStatus.READY_ONLINE);
        Read(BuiltIn).ShouldBe("Ember");
        server.Asked.ShouldBe([$"/index-pointer/{Build}?p=secret"]);
        Lines.ShouldNotContain(line => line.Contains("secret"));
    }

    [Fact]
    public void ADownloadShowsItsProgressAndIsKept()
    {
        Start();
        server.Stall = new TaskCompletionSource();
        var asset = Files.GetAsset(Remote);
        asset.GetDownloadPercent().ShouldBe(0);
        StepUntil(() => asset.GetDownloadPercent() > 0);
        asset.GetDownloadPercent().ShouldBeInRange(40, 60);
        server.Stall.SetResult();
        StepUntil(asset.IsAcquisitionComplete);
        asset.GetAsset<string>().ShouldBe("Kiln");

        server.Asked.Clear();
        using (Restart(out _))
        {
            Start();
            Read(Remote).ShouldBe("Kiln");
            server.Asked.Count.ShouldBe(1);
        }
    }

    [Fact]
    public void UnfinishedFilesOfAKilledProcessAreDeleted()
    {
        var old = CachedBundle + ".1.new";
        var young = CachedBundle + ".2.new";
        Directory.CreateDirectory(Path.GetDirectoryName(old)!);
        File.WriteAllText(old, "Ki");
        File.WriteAllText(young, "Ki");
        World.Clock.UtcNow = File.GetLastWriteTimeUtc(young);
        File.SetLastWriteTimeUtc(old, World.Clock.UtcNow.UtcDateTime.AddDays(-1));
        Start();
        (File.Exists(old), File.Exists(young)).ShouldBe((false, true));
    }

    [Fact]
    public void PathSegmentsAreAppendedToTheServerUrlUnchanged() =>
        VexilFSConfiguration.MakeServerUrl("https://host", "game", "release").ShouldBe("https://host/game/release/");

    [Theory]
    [InlineData(true, VexilFSStatus.READY_REQUIRES_ONLINE)]
    [InlineData(false, VexilFSStatus.READY_OFFLINE)]
    public void WithoutTheServerOnlineOnlyDecidesTheStatus(bool remoteOnlineOnly, VexilFSStatus expected)
    {
        Start();
        Read(Remote);
        server.IsGone = true;
        using (Restart(out _))
        {
            Start(VexilFSMode.REMOTE, remoteOnlineOnly);
            Files.Status.ShouldBe(expected);
            if (Files.IsReady())
                Read(Remote).ShouldBe("Kiln");

            server.IsGone = false;
            Files.Reset();
            StepUntil(Files.IsConnected);
        }
    }

    /// <summary>What a crash or a bad disk leaves behind, at each moment of a write.</summary>
    [Theory]
    [InlineData("no hash")]
    [InlineData("no file")]
    [InlineData("half a file")]
    [InlineData("changed byte")]
    [InlineData("old version")]
    public void ABrokenFileIsFetchedAgain(string damage)
    {
        Start();
        Read(Remote);
        var content = File.ReadAllBytes(CachedBundle);
        switch (damage)
        {
            case "no hash":
                File.Delete(CachedBundle + ".hash");
                break;
            case "no file":
                File.Delete(CachedBundle);
                break;
            case "half a file":
                File.WriteAllBytes(CachedBundle, content[..(content.Length / 2)]);
                break;
            case "changed byte":
                File.WriteAllBytes(CachedBundle, [.. content[..40], (byte)~content[40], .. content[41..]]);
                break;
            case "old version":
                File.WriteAllText(CachedBundle + ".hash", "old");
                break;
        }

        using (Restart(out _))
        {
            Start();
            Read(Remote).ShouldBe("Kiln");
            File.ReadAllBytes(CachedBundle).ShouldBe(content);
        }
    }

    [Fact]
    public void ANewVersionReplacesTheOld()
    {
        Start();
        Read(Remote);
        Author("extra/kiln.txt", "Hotter kiln");
        var program = Directory.CreateDirectory(Path.Combine(folder.FullName, "program")).FullName;
        Directory.Move(program, program + ".shipped"); // the game that was shipped stays as it is
        Publish();
        Directory.Delete(program, recursive: true);
        Directory.Move(program + ".shipped", program);

        using (Restart(out _))
        {
            Start();
            Files.Status.ShouldBe(VexilFSStatus.READY_ONLINE);
            Read(Remote).ShouldBe("Hotter kiln");
            Read(BuiltIn).ShouldBe("Ember");
        }
    }

    [Theory]
    [InlineData("""{"assetBundles":{"../../preferences":{"Hash":"1"}}}""")]
    [InlineData("""{"assetBundles":{"/etc/passwd":{"Hash":"1"}}}""")]
    [InlineData("""{"assetBundles":null}""")]
    [InlineData("""{"assetBundles":{""")]
    [InlineData("")]
    public void AnIndexThatIsBrokenOrLeadsOutOfTheCacheIsRefused(string json)
    {
        Directory.Delete(Path.Combine(folder.FullName, "program"), recursive: true);
        foreach (var index in Directory.GetFiles(Path.Combine(folder.FullName, "server", "index")))
            File.WriteAllText(index, json);
        Start();
        Files.Status.ShouldBe(VexilFSStatus.READY_REQUIRES_ONLINE);
        Lines.ShouldContain(line => line.Contains("VexilFSIndex is refused"));
    }

    [Fact]
    public void AnIndexThatCouldFillTheMemoryIsNotReceived()
    {
        Directory.Delete(Path.Combine(folder.FullName, "program"), recursive: true);
        foreach (var index in Directory.GetFiles(Path.Combine(folder.FullName, "server", "index")))
            File.WriteAllText(index, """{"assetBundles":{}}""".PadRight(17_000_000));
        Start();
        Files.Status.ShouldBe(VexilFSStatus.READY_REQUIRES_ONLINE);
    }

    [Fact]
    public void AnUnavailableAssetIsMissingAndOthersStillLoad()
    {
        Start();
        server.IsGone = true;
        var asset = Files.GetAsset(Remote);
        Files.GetAsset(Remote).ShouldBeSameAs(asset);
        StepUntil(asset.IsAcquisitionComplete);
        asset.Status.ShouldBe(VexilFSAssetStatusCode.MISSING);
        Read(BuiltIn with { assetPath = "none" }).ShouldBeNull();
        World.Step(0.02);
        Files.IsReady().ShouldBeTrue();
    }

    [Fact]
    public void AFailedDownloadIsTriedAgainByTheNextRequest()
    {
        Start();
        server.IsGone = true;
        Read(Remote).ShouldBeNull();
        server.IsGone = false;
        Read(Remote).ShouldBe("Kiln");
    }

    [Fact]
    public void MisuseSetsTheExceptionStatusUntilAReset()
    {
        Should
            .Throw<InvalidOperationException>(() => Files.GetAsset(BuiltIn))
            .Message.ShouldBe("Cannot call GetAsset() until FS is ready.");
        Files.Status.ShouldBe(VexilFSStatus.EXCEPTION);
        Start();
        Should
            .Throw<ArgumentException>(() => Files.GetAsset(new("none", "file")))
            .Message.ShouldBe("Invalid assetBundleName, no bundle found in index: none");
        World.Step(0.02);
        Files.Status.ShouldBe(VexilFSStatus.EXCEPTION);
        Files.Reset();
        StepUntil(Files.IsReady);
    }

    [Fact]
    public void TheLastReleaseUnloadsTheBundle()
    {
        Start(VexilFSMode.LOCAL);
        var asset = Files.GetAsset(BuiltIn);
        StepUntil(asset.IsAcquisitionComplete);
        Should.Throw<InvalidOperationException>(asset.ReleaseAsset).Message.ShouldBe("refCount < 0 on VexilFS asset: cards/ember.txt");
        asset.GetAsset<byte[]>().Length.ShouldBe(5);
        asset.ReleaseAsset();
        Should.Throw<InvalidOperationException>(asset.GetAsset<string>);
        Files.GetAsset(BuiltIn).ShouldNotBeSameAs(asset);
        Read(BuiltIn).ShouldBe("Ember");
    }

    [Fact]
    public void DevelopersReadPlainFolders()
    {
        Start(VexilFSMode.SIMULATED);
        Files.Status.ShouldBe(VexilFSStatus.READY_OFFLINE);
        Read(Remote).ShouldBe("Kiln");
        Read(new("none", "file")).ShouldBeNull();
        server.Asked.ShouldBeEmpty();
    }

    public override void Dispose()
    {
        base.Dispose();
        folder.Dispose();
    }
}
