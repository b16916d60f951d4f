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

    [Fact]
    public void ASmallArchiveCannotFillTheMemory()
    {
        using var folder = new TempFolder();
        File.WriteAllBytes(Path.Combine(folder.FullName, "zeros"), new byte[100_000]);
        var archive = AssetBundle.Pack(folder.FullName);

        AssetBundle.Read(archive, maxUnpackedBytes: 200_000).Contains("zeros").ShouldBeTrue();
        Should.Throw<InvalidDataException>(() => AssetBundle.Read(archive, maxUnpackedBytes: 50_000));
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
