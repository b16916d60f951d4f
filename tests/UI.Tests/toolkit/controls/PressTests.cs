using System.Numerics;
using static Engine.UI.Rects;

public class PressTests
{
    private readonly List<string> events = [];

    [Theory]
    [InlineData(0.19, 0, 0, "release click")]
    [InlineData(0.21, 0, 0, "release")]
    [InlineData(0.3, 0, 0, "start hold release")]
    [InlineData(0.1, 9, 30, "hold release")] // mostly upwards: a hold at once
    [InlineData(0.1, 30, 9, "release")]
    public void APressIsATapAHoldOrADrag(double seconds, float x, float y, string expected)
    {
        var press = new UIHoldAndClick
        {
            m_clickevent = () => Record("click"),
            m_starthold = () => Record("start"),
            m_holdingevent = () => Record("hold"),
            m_releaseevent = () => Record("release"),
        };
        var card = new SceneObject { Rect = Center(100, 100), Components = [new Image(), press] };
        using var page = new Page(card);
        var at = Page.At(card);
        page.Input.PressPointer(at);
        page.Step(0.3); // the time before the press does not count
        if (x != 0)
        {
            page.Input.MovePointer(at + new Vector2(x, y));
            page.Step(0);
        }
        for (var passed = 0.01; passed < seconds + 0.005; passed += 0.01)
            page.Step(0.01);
        page.Input.ReleasePointer(at + new Vector2(x, y));
        page.Step(0);
        string.Join(' ', events).ShouldBe(expected);
    }

    [Theory]
    [InlineData(-40, 0, true)]
    [InlineData(-10, 40, false)]
    public void ADragWithoutAHoldScrollsTheEnclosingList(float x, float y, bool movesList)
    {
        var card = new SceneObject("Card") { Rect = At(0, 0.5f, 100, 100, 150) };
        var row = new SceneObject("Row") { Rect = Left(800), Children = [card] };
        var list = new SceneObject("List")
        {
            Components =
            [
                new UIEmptyImage(),
                new ScrollView
                {
                    Content = row,
                    IsHorizontal = true,
                    IsVertical = false,
                },
            ],
            Children = [row],
        };
        card.Add(new Image());
        card.Add(new CardInList(list));
        using var page = new Page(list);
        page.Drag(Page.At(card), Page.At(card) + new Vector2(x, y));
        (row.Rect.AnchoredPosition.X < 0).ShouldBe(movesList);
    }

    private sealed class CardInList(SceneObject list) : PressTracker
    {
        protected override IEnumerable<SceneObject> DragsGoTo => [list];
    }

    [Fact]
    public void AHeldButtonRepeatsWhileThePointerIsOnIt()
    {
        var clicks = 0;
        var button = new SceneObject
        {
            Rect = Center(100, 100),
            Components = [new Image(), new PressAndHoldButton { OnClick = () => clicks++ }],
        };
        using var page = new Page(button);
        page.Press(Page.At(button));
        clicks.ShouldBe(1);
        for (var i = 0; i < 50; i++)
            page.Step(0.01);
        clicks.ShouldBe(2);
        for (var i = 0; i < 20; i++)
            page.Step(0.01);
        clicks.ShouldBe(6);

        page.Input.MovePointer(Vector2.Zero);
        for (var i = 0; i < 20; i++)
            page.Step(0.01);
        clicks.ShouldBe(6);

        button.IsActive = false; // vanishes under the finger
        page.Release(Vector2.Zero);
        button.IsActive = true;
        page.Step(1);
        clicks.ShouldBe(6);
        page.Press(Page.At(button));
        clicks.ShouldBe(7);
    }

    [Fact]
    public void TheBackKeyPressesOnlyReachableButtons()
    {
        var (closed, left) = (0, 0);
        var popup = new SceneObject("Popup") { Components = [new Image()] };
        SceneObject Back(Action back)
        {
            var button = new Button { OnClick = back };
            return new SceneObject("Back")
            {
                Rect = Center(50, 50),
                Components = [new Image(), button, new UIAndroidBackButton { backOrCloseButton = button }],
            };
        }
        popup.Add(
            Back(() =>
            {
                closed++;
                popup.IsActive = false;
            })
        );
        using var page = new Page(popup, new SceneObject("Screen") { Children = [Back(() => left++)] });
        popup.MoveToLast(); // In front, but updated first: its button must not leave the key to the screen's.
        page.Type("", Key.Return);
        (closed, left).ShouldBe((0, 0));
        page.Type("", Key.Escape);
        (closed, left).ShouldBe((1, 0));
        page.Type("", Key.Escape);
        (closed, left).ShouldBe((1, 1));
    }

    [Fact]
    public void DropsAreReportedAndPassedOn()
    {
        var receiver = new UIOnDropReceiver();
        receiver.onDropped += dropped => Record(dropped!.Name);
        var lane = new SceneObject("Lane") { Rect = At(0, 0, 10, 10), Components = [receiver] };
        var around = new SceneObject("Around")
        {
            Rect = Top(100),
            Components = [new UIEmptyImage(), new UIDropPassthrough { m_passthroughobject = lane }],
        };
        var card = new SceneObject("Card") { Rect = Bottom(100), Components = [new Image(), new UIHoldAndClick()] };
        using var page = new Page(lane, around, card);
        page.Drag(Page.At(card), Page.At(around));
        events.ShouldBe(["Card"]);
    }

    /// <summary>Records an event, unless it repeats the last one.</summary>
    private void Record(string what)
    {
        if (events.LastOrDefault() != what)
            events.Add(what);
    }
}
