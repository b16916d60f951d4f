public sealed class LogOverlayTests : IDisposable
{
    private readonly Page page = new();
    private readonly LogOverlay overlay = new();

    public LogOverlayTests()
    {
        page.World.Get<Screen>().Size = new(1280, 720);
        page.World.Add(overlay.Tree());
        page.Input.PressKey(Key.RightBracket);
        page.Input.ReleaseKey(Key.RightBracket);
        page.Step();
        Click("Warnings");
        Click("Errors");
    }

    private Log Log => page.World.Log;

    public void Dispose()
    {
        page.Errors.Clear(); // errors are what the tests log
        page.Dispose();
    }

    [Fact]
    public void ListsMessagesFromAnyThread()
    {
        Log.Write(LogType.Log, "first\nwith a second line");
        page.World.StartThread("Worker", () => Log.Write(LogType.Log, "second"));
        Rows().ShouldBeEmpty(); // until the next frame
        page.Step();
        Rows().ShouldBe(["first", "second"]);

        page.Click(Row(0));
        Text("Detail").ShouldStartWith("first\nwith a second line\n");
        Text("Detail").ShouldContain(nameof(ListsMessagesFromAnyThread));
    }

    [Fact]
    public void FoldsRepeatsIntoOneRowAndStillCountsThem()
    {
        Click("Collapse");
        for (var i = 0; i < 5; i++)
            Log.Write(LogType.Error, "lost");
        Log.Write(LogType.Error, "lost"); // from another line
        page.Step();
        Rows().ShouldBe(["lost", "lost"]);
        Row(0).GetAllInChildren<Label>()[^1].Text.ShouldBe("5");
        Text("Row/Errors").ShouldBe("6");
        Click("Collapse");
        Rows().Count().ShouldBe(6);
    }

    [Fact]
    public void AFilterHidesRowsAndBringsThemBackToTheirPlaces()
    {
        foreach (
            var (type, text) in new[]
            {
                (LogType.Log, "a"),
                (LogType.Warning, "b"),
                (LogType.Assert, "c"),
                (LogType.Exception, "d\n   at There()"),
            }
        )
            Log.Write(type, text);
        page.Step();
        page.Click(Row(1));
        Text("Detail").ShouldStartWith("b\n");
        Click("Warnings");
        Rows().ShouldBe(["a", "c", "d"]);
        Chosen().ShouldBeEmpty();
        Click("Errors");
        Rows().ShouldBe(["a"]);
        (Text("Row/Messages"), Text("Row/Warnings"), Text("Row/Errors")).ShouldBe(("1", "1", "2"));
        Click("Errors");
        Click("Warnings");
        Rows().ShouldBe(["a", "b", "c", "d"]);
        Chosen().ShouldBe([1]);
        page.Click(Row(3));
        Text("Detail").ShouldBe("d\n   at There()");
    }

    [Fact]
    public void ClearsItselfAtItsMemoryLimit()
    {
        Log.Write(LogType.Log, "small");
        for (var i = 0; i < 11; i++)
            Log.Write(LogType.Log, i + new string('x', 500_000)); // a megabyte each, once in the log and once in its texts
        page.Step();
        Rows().ShouldBe(["Memory Usage Reach20 mb So It is Cleared"]);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(2, false)]
    public void OnAPhoneADoubleTapOfThreeFingersOpensIt(int fingers, bool isOpen)
    {
        var onPhone = new LogOverlay { IsOnPhone = true };
        page.World.Add(onPhone.Tree());
        for (var tap = 0; tap < 2; tap++)
        {
            for (var finger = 0; finger < fingers; finger++)
                page.Input.PressPointer(new(100 + 60 * finger, 100), finger);
            page.Step();
            for (var finger = 0; finger < fingers; finger++)
                page.Input.ReleasePointer(new(100 + 60 * finger, 100), finger);
            page.Step();
        }
        onPhone.Object.Find("Panel")!.IsActive.ShouldBe(isOpen);
    }

    private void Click(string pill)
    {
        page.Click(Ground.Find($"Row/{pill}")!);
        page.Step();
        page.Step(Input.DoublePressSeconds); // Two clicks at once would be a double click.
    }

    private SceneObject Ground => overlay.Object.Find("Panel/panel-plain")!;

    private SceneObject Row(int place) => Ground.Find("Rows/Window/Viewport/Content")!.Children[place];

    private IEnumerable<string> Rows() =>
        Ground.Find("Rows/Window/Viewport/Content")!.Children.Select(static row => row.Find("Text")!.Get<Label>()!.Text);

    private IEnumerable<int> Chosen() =>
        Ground
            .Find("Rows/Window/Viewport/Content")!
            .Children.Index()
            .Where(static row => row.Item.Get<Toggle>()!.IsOn)
            .Select(static row => row.Index);

    private string Text(string element) => Ground.Find(element)!.GetInChildren<Label>()!.Text;
}
