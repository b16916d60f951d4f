using System.Numerics;

public sealed class RecyclingListTests : IDisposable
{
    private readonly RootPage root = new();
    private readonly List<string> gestures = [];
    private int bindings;

    public void Dispose() => root.Dispose();

    [Theory]
    [InlineData(null, 1)]
    [InlineData(110f, 3)]
    public void EveryVisibleItemHasACellAtAnyScrollPosition(float? cellWidth, int columns)
    {
        var list = AddList(10_000, cellWidth);
        var random = new Random(1);
        for (var round = 0; round < 60; round++)
        {
            if (round % 5 == 4)
                list.Count = random.Next(2) == 0 ? random.Next(8) : random.Next(10_000);
            else if (list.View.VisibleShare.Y < 1)
                list.View.VerticalPosition = random.NextSingle();
            root.Page.Step();

            var offset = list.View.Content.Rect.AnchoredPosition.Y;
            var first = (int)(offset / 50) * columns;
            var end = Math.Min(list.Count, (int)Math.Ceiling((offset + 300) / 50) * columns);
            (first < end).ShouldBe(list.Count > 0);
            for (var index = first; index < end; index++)
                list.FindCell(index).ShouldNotBeNull().Text.ShouldBe($"{index}");
            list.View.Content.Children.Count(static cell => cell.IsActive).ShouldBeLessThanOrEqualTo(Math.Min(list.Count, 7 * columns));
        }
    }

    [Fact]
    public void WheelNotchesAddUpEaseOutAndBindOnlyNewRows()
    {
        var list = AddList(100);
        root.Hover(list.Object);
        bindings = 0;

        root.Page.Input.Scroll(-Vector2.UnitY);
        root.Page.Step();
        Offset(list).ShouldBeInRange(1, 60);
        root.Page.Input.Scroll(-Vector2.UnitY);
        root.Wait(1);

        Offset(list).ShouldBe(220, 0.01f);
        bindings.ShouldBe(4);
        list.Object.GetInChildren<RectMask>()!.Fade.ShouldBe(new Edges(0, 28, 0, 28));
    }

    [Fact]
    public void TheBarDragsTheListAndHidesWhenAllFits()
    {
        var list = AddList(100);
        var thumb = RootPage.At(list.Object.Find("Scrollbar/Track/Thumb")!);

        root.Page.Drag(thumb, thumb - new Vector2(0, 130));
        list.View.VerticalPosition.ShouldBe(0.5f, 0.001f);
        root.Page.Drag(thumb - new Vector2(0, 130), thumb - new Vector2(0, 400));
        list.FindCell(99).ShouldNotBeNull();

        list.Count = 3;
        root.Wait(0.04);
        list.Object.Find("Scrollbar")!.Get<CanvasGroup>()!.Alpha.ShouldBe(0);
    }

    [Fact]
    public void AHorizontalBarMovesItsViewTheSameWay()
    {
        var view = new ScrollView
        {
            Content = new("Content") { Rect = Rects.Left(1600) },
            IsHorizontal = true,
            IsVertical = false,
        };
        var scroll = root.Add(Kit.Scroll("Row", Rects.Center(400, 200), view));
        var thumb = scroll.Find("Scrollbar/Track/Thumb")!;
        var start = RootPage.At(thumb);
        start.X.ShouldBe(640 - 150, 0.1f);

        root.Page.Drag(start, start + new Vector2(150, 0));

        view.HorizontalPosition.ShouldBe(0.5f, 0.001f);
        RootPage.At(thumb).X.ShouldBe(640, 0.1f);
    }

    [Theory]
    [InlineData(0, -1)]
    [InlineData(-1, 0)]
    public void TurningTheWheelDownOrTiltingItRightScrollsARowOnwards(float x, float y)
    {
        var view = new ScrollView
        {
            Content = new("Content") { Rect = Rects.Left(1600) },
            IsHorizontal = true,
            IsVertical = false,
        };
        root.Hover(root.Add(Kit.Scroll("Row", Rects.Center(400, 200), view)));

        root.Page.Input.Scroll(new Vector2(x, y));
        root.Wait(1);

        view.HorizontalPosition.ShouldBeGreaterThan(0.05f);
    }

    [Theory]
    [InlineData(0, 0, "clicked", false)]
    [InlineData(80, 95, "lifted released", false)]
    [InlineData(60, 100, "", true)]
    public void TheDirectionOfADragDecidesBetweenLiftingAndScrolling(float x, float y, string expected, bool scrolls)
    {
        var list = AddList(100);
        var start = RootPage.At(list.FindCell(3)!.Object);

        root.Page.Drag(start, start + new Vector2(x, y));

        string.Join(' ', gestures).ShouldBe(expected);
        (Offset(list) > 0).ShouldBe(scrolls);
        list.View.IsDragging.ShouldBeFalse();
        root.Page.World.FindNamed("Ghost").ShouldBeNull();
    }

    [Fact]
    public void AGhostFollowsThePointerAndGoesWithItsScreen()
    {
        var list = AddList(100);
        var start = RootPage.At(list.FindCell(3)!.Object);
        var end = start + new Vector2(400, 20);

        root.Page.Drag(start, end, letGo: false);
        Vector2.Distance(RootPage.At(root.Page.World.FindNamed("Ghost")!), end).ShouldBeLessThan(0.1f);
        list.Object.IsActive = false;
        root.Page.Release(end);

        gestures.ShouldBe(["lifted", "cut short"]);
        root.Page.World.FindNamed("Ghost").ShouldBeNull();
    }

    private static float Offset(RecyclingList<Label> list) => list.View.Content.Rect.AnchoredPosition.Y;

    private RecyclingList<Label> AddList(int count, float? cellWidth = null)
    {
        var list = new RecyclingList<Label>
        {
            CreateCell = () => new SceneObject("Cell") { Components = [new Label(), NewDrag()] },
            Bind = (label, index) =>
            {
                label.Text = $"{index}";
                bindings++;
            },
            CellWidth = cellWidth,
            CellHeight = 46,
            Count = count,
        };
        root.Add(Kit.List("List", Rects.Center(400, 300), list));
        root.Page.Step();
        return list;
    }

    private DragOrScroll NewDrag() =>
        new()
        {
            CreateGhost = static () => new SceneObject("Ghost") { Rect = Rects.Center(50, 50), Components = [new Image()] },
            OnClick = () => gestures.Add("clicked"),
            OnLifted = () => gestures.Add("lifted"),
            OnReleased = pointer => gestures.Add(pointer is null ? "cut short" : "released"),
        };
}
