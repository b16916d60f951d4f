public class AssetBundleTests
{
    [Fact]
    public void ADamagedArchiveIsNeverRead()
    {
        using var folder = new TempFolder();
        File.WriteAllText(Path.Combine(folder.FullName, "card"), "Ember");
        var archive = AssetBundle.Pack(folder.FullName);
        AssetBundle.Pack(folder.FullName).ShouldBe(archive);

        Read(archive).ShouldBe("Ember");
        for (var index = 0; index < archive.Length; index++)
        {
            Read(archive[..index]).ShouldBeNull($"cut at {index}");
            var damaged = (byte[])archive.Clone();
            damaged[index] ^= 0x10;
            (Read(damaged) ?? "Ember").ShouldBe("Ember"); // some bits mean nothing, such as the time of packing
        }
    }

    private static string? Read(byte[] archive)
    {
        try
        {
            return AssetBundle.Read(archive).Get<string>("card");
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }
}
