public class DeviceIdTests : WorldTest
{
    private const int Slot = 1;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("duskmire-");

    public override void Dispose()
    {
        base.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void ADeviceKeepsItsIdentity()
    {
        Logging.OverrideLoggingLevel = LogType.Log;
        string id = DeviceId.GetDeviceId(3),
            key = DeviceId.GetDeviceKey(3);
        Lines[0].ShouldBe($"Log: Tarvel.DeviceId: Created new device ID: {id}");
        Lines.ShouldNotContain(line => line.Contains(key));
        (DeviceId.GetDeviceId(3), DeviceId.GetDeviceKey(3)).ShouldBe((id, key));
        new[] { id, key, DeviceId.GetDeviceId(4), DeviceId.GetDeviceId(3, forceRandomGuid: true) }.Distinct().Count().ShouldBe(4);
    }

    /// <param name="isUpdate">Whether an older version has created the identity for solo play. It sent that to every server.</param>
    /// <param name="steps">"solo", a server that is joined, or "last=" and the server that an older version joined last.</param>
    /// <param name="keeper">The only server that gets the identity for solo play, or null.</param>
    [Theory]
    [InlineData(false, "solo A B solo", null)]
    [InlineData(false, "A solo last=A A", null)]
    [InlineData(true, "last=A solo B A", "A")]
    [InlineData(true, "solo B A B", "B")]
    [InlineData(true, "last=A last=B B A", "A")]
    public void OneServerOfAnOlderVersionKeepsTheIdentityForSoloPlay(bool isUpdate, string steps, string? keeper)
    {
        if (isUpdate)
            World.Application.Preferences.Set($"deviceID_{Slot}", "old");
        var identities = new Dictionary<string, (string Id, string Key)>();
        foreach (var step in steps.Split(' '))
        {
            if (step.StartsWith("last="))
            {
                DeviceId.ChooseOldServer(Slot, step["last=".Length..]);
                continue;
            }
            var identity = step == "solo" ? GetSoloIdentity() : DeviceId.GetIdentity(Slot, step);
            identities.TryAdd(step, identity);
            identities[step].ShouldBe(identity, "an identity never changes");
        }

        var solo = GetSoloIdentity();
        identities.Remove("solo");
        identities.Where(pair => pair.Value == solo).Select(static pair => pair.Key).ShouldBe(keeper is null ? [] : [keeper]);
        var texts = identities.Values.Append(solo).Distinct().SelectMany(static pair => new[] { pair.Id, pair.Key }).ToList();
        texts.ShouldBeUnique();
    }

    [Fact]
    public void ACopyOfTheDataFolderHoldsTheAccountsOnServersJoinedLater()
    {
        World.Application.PersistentFolder = folder.FullName;
        GetSoloIdentity();
        var copy = folder.CreateSubdirectory("copy");
        File.Copy(Path.Combine(folder.FullName, "preferences.json"), Path.Combine(copy.FullName, "preferences.json"));
        var identity = DeviceId.GetIdentity(Slot, "A");

        using var restored = new World { Application = { PersistentFolder = copy.FullName } };
        using var current = restored.Enter();
        DeviceId.GetIdentity(Slot, "A").ShouldBe(identity);
    }

    private static (string Id, string Key) GetSoloIdentity() => (DeviceId.GetDeviceId(Slot), DeviceId.GetDeviceKey(Slot));
}
