public class AsyncLoaderTests : WorldTest
{
    private readonly TempFolder folder = new();

    [Fact]
    public void AFileArrivesInALaterFrame()
    {
        File.WriteAllBytes(Path.Combine(folder.FullName, "text"), [0xEF, 0xBB, 0xBF, (byte)'a']);
        File.WriteAllText(Path.Combine(folder.FullName, "empty"), "");
        string? text = null;
        byte[]? empty = null;
        AsyncLoader.LoadAsset(Path.Combine(folder.FullName, "text"), content => text = content);
        AsyncLoader.LoadBinaryAsset(Path.Combine(folder.FullName, "empty"), content => empty = content);
        text.ShouldBeNull();
        World.Step(0.1);
        text.ShouldBe("\uFEFFa");
        empty.ShouldBe([]);
    }

    [Fact]
    public void AMissingFileIsNull()
    {
        var answers = new List<string?>();
        AsyncLoader.LoadAsset("/nowhere", errorIfMissing: false, answers.Add);
        AsyncLoader.LoadAsset("/nowhere", answers.Add);
        World.Step(0.1);
        answers.ShouldBe([null, null]);
        Lines
            .ShouldHaveSingleItem()
            .ShouldStartWith("Error: Tarvel.AsyncLoader: AsyncLoader: Error loading textual asset at file:////nowhere: ");
    }

    public override void Dispose()
    {
        base.Dispose();
        folder.Dispose();
    }
}
