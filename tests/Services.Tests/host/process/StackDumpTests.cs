public sealed class StackDumpTests : IDisposable
{
    private readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(0, 22, 20)]
    [InlineData(20, 1, 1)]
    [InlineData(20, 3, 3)]
    public void TheNewestDumpsAreKeptAlthoughOthersHaveALaterDate(int laterDumps, int dumps, int keptDumps)
    {
        Enumerable.Range(0, laterDumps).ToList().ForEach(i => Create($"2030{i:00}"));
        var paths = Enumerable.Range(0, dumps).Select(i => Create($"2026{i:00}")).ToList();

        StackDump.DeleteOldest(folder.FullName, newest: paths[^1]);

        paths.Where(File.Exists).ShouldBe(paths.TakeLast(keptDumps));
        Directory.GetFiles(folder.FullName).Length.ShouldBe(20);
    }

    private string Create(string date)
    {
        var path = Path.Combine(folder.FullName, $"stacks-{date}.txt");
        File.WriteAllText(path, "");
        return path;
    }
}
