using System.Numerics;
using static Engine.UI.Rects;

public sealed class ScrollingTests : IDisposable
{
    private readonly SceneObject content = new("Content") { Rect = Top(1000), Components = [new VerticalGroup { SpreadsWidth = true }] };
    private readonly Page page = new();

    public void Dispose() => page.Dispose();

    [Theory]
    [InlineData(-290, -200, 1)]
    [InlineData(-300, -400, 1)]
    [InlineData(-500, -400, 1)]
    [InlineData(-40, 0, 0)]
    [InlineData(-2000, -800, 1)]
    public void PagesSettleOnTheNearestWithOneTick(float released, float settled, int ticks)
    {
        var pager = AddPager();
        pager.UpdatePosition(released);
        pager.OnBeginDrag(new PointerEvent());
        pager.OnEndDrag(new PointerEvent());
        for (var i = 0; i < 20; i++)
            page.Step();
        content.Rect.AnchoredPosition.Y.ShouldBe(settled);
        page.World.Get<Platform>().Vibrations.ShouldBe(ticks);
    }

    [Fact]
    public void PagesFollowTheFingerUnlessTheyAreLocked()
    {
        var pager = AddPager();
        page.Drag(new Vector2(200, 250), new Vector2(150, 130), letGo: false);
        content.Rect.AnchoredPosition.Y.ShouldBe(-90, 0.1); // the first of four steps began the drag
        pager.Interactable = false;
        page.Step();
        page.Release(new Vector2(150, 130));
        for (var i = 0; i < 20; i++)
            page.Step();
        content.Rect.AnchoredPosition.Y.ShouldBe(-90, 0.1);
    }

    [Theory]
    [InlineData(5, 14, true)]
    [InlineData(5, 15, false)]
    [InlineData(-5, -15, false)]
    public void ADragBelongsToTheRowOrToThePages(float x, float y, bool toRow)
    {
        var row = new ScrollView { Content = new SceneObject { Rect = Fill() } };
        var pager = AddPager();
        var nested = new UINestedScrollView
        {
            m_ScrollRectX = row,
            m_ScrollRectY = pager,
            m_DragThreshold = 10,
        };
        page.Root.Add(new SceneObject { Components = [row, nested], Children = [row.Content] });
        nested.OnBeginDrag(new PointerEvent { Movement = new Vector2(x, y) });
        nested.OnDrag(new PointerEvent { Position = new Vector2(0, -50) });
        row.IsHorizontal.ShouldBe(toRow);
        pager.currentScrollPosition.ShouldBe(toRow ? 0 : -50);

        nested.OnEndDrag(new PointerEvent());
        row.IsHorizontal.ShouldBeTrue();
    }

    [Theory]
    [InlineData(10)]
    [InlineData(19)]
    public void AListGlidesToAnElement(int element)
    {
        var nudger = new ScrollNudger();
        var list = AddList(nudger);
        nudger.ScrollTo(content.Children[element]);
        for (var i = 0; i < 100; i++)
            page.Step();
        var seen = Page.At(content.Children[element]).Y;
        if (element == 10)
            seen.ShouldBe(150, 3);
        else
            seen.ShouldBe(25, 3); // the last one cannot reach the middle
        list.Ends.ShouldBe(ScrollEnds.Elastic);

        nudger.ScrollTo(content.Children[0]);
        page.Step();
        page.Press(new Vector2(200, 150));
        var stopped = list.VerticalPosition;
        page.Step(1);
        list.VerticalPosition.ShouldBe(stopped);
        list.DecelerationRate.ShouldBe(0.135f);
    }

    [Fact]
    public void AListJumpsToAnElementAndBack()
    {
        var jumper = new UIScrollViewResetYPos();
        AddList(jumper);
        jumper.SnapYposToChild(7, 20);
        content.Rect.AnchoredPosition.Y.ShouldBe(7 * 50 - 20, 0.1);
        jumper.SnapYposToChild(70, 0);
        content.Rect.AnchoredPosition.Y.ShouldBe(7 * 50 - 20, 0.1);

        jumper.SnapYPosToElementDeferred(content.Children[3].Rect, 0, 3);
        page.Step();
        page.Step();
        content.Rect.AnchoredPosition.Y.ShouldBe(7 * 50 - 20, 0.1);
        page.Step();
        content.Rect.AnchoredPosition.Y.ShouldBe(150, 0.1);

        jumper.Object.IsActive = false;
        jumper.Object.IsActive = true;
        content.Rect.AnchoredPosition.Y.ShouldBe(0);

        content.Rect.Height = 300; // all fits: there is nowhere to go
        jumper.SnapYposToChild(3, 0);
        content.Rect.AnchoredPosition.Y.ShouldBe(0, 0.1);
    }

    private SnapScroller AddPager()
    {
        var view = new SceneObject("View") { Components = [new Image()], Children = [content] };
        var pager = view.Add(new SnapScroller { content = content, viewport = view });
        page.Root.Add(view);
        page.Step();
        return pager;
    }

    /// <summary>20 rows of 50, of which the screen shows 6.</summary>
    private ScrollView AddList(Component helper)
    {
        var list = new ScrollView { Content = content };
        for (var i = 0; i < 20; i++)
            content.Add(new SceneObject($"{i}") { Components = [new LayoutElement { PreferredHeight = 50 }] });
        page.Root.Add(new SceneObject("List") { Components = [new Image(), list, helper], Children = [content] });
        page.Step();
        return list;
    }
}
