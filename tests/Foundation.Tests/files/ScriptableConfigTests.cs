public class ScriptableConfigTests : WorldTest
{
    private sealed class Emotes : ScriptableConfig<Emotes, string>;

    [Fact]
    public void ATableIsFoundOnceItsFileIsThere()
    {
        using var folder = new TempFolder();
        World.Application.ContentFolder = folder.FullName;
        Emotes.Instance.ShouldBeNull();

        File.WriteAllText(Path.Combine(folder.FullName, "Emotes.json"), """{"data":["Hello","Well played"]}""");
        (Emotes.Instance.Count, Emotes.Instance[1]).ShouldBe((2, "Well played"));
        Emotes.Instance.ShouldBeSameAs(Emotes.Instance);
    }
}
