public class ScriptableConfigTests : WorldTest
{
    private sealed class Emotes : ScriptableConfig<Emotes, string>;

    [Fact]
    public void ATableIsFoundOnceItsFileIsThere()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        World.Application.ContentFolder = folder;
        Emotes.Instance.ShouldBeNull();

        File.WriteAllText(Path.Combine(folder, "Emotes.json"), """{"data":["Hello","Well played"]}""");
        (Emotes.Instance.Count, Emotes.Instance[1]).ShouldBe((2, "Well played"));
        Emotes.Instance.ShouldBeSameAs(Emotes.Instance);
        Directory.Delete(folder, recursive: true);
    }
}
