using System.Numerics;
using static Engine.UI.Rects;

namespace Canvases;

public class DrawingOrderTests
{
    private static readonly PixelTexture Stones = new(4, 4);

    private static SceneObject Box(float x, params Component[] more) =>
        new("Box") { Rect = At(0, 0, 10, 10, x), Components = [new Image(), .. more] };

    [Fact]
    public void GraphicsAreSortedByLayerThenOrderThenHierarchy()
    {
        using var page = new Page(
            Box(0),
            Box(1, new Engine.UI.Canvas { HasOwnOrder = true, Order = 5 }),
            Box(2, new Engine.UI.Canvas { HasOwnOrder = true, Order = -1 }),
            Box(
                3,
                new Engine.UI.Canvas
                {
                    HasOwnOrder = true,
                    SortingLayer = "Back",
                    Order = 9,
                }
            ),
            Box(4)
        );
        page.World.Get<SortingLayers>().Set("Back", "Default");
        page.Step();
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([3, 2, 0, 4, 1]);
        page.Renderer.List!.Commands.Length.ShouldBe(1); // all alike, so drawn at once
    }

    [Fact]
    public void AStillScreenIsNotDrawnAgain()
    {
        using var page = new Page(Box(0), Box(20));
        page.Step();
        var changedFrames = page.Renderer.ChangedFrames;
        page.Step();
        page.Root.Children[0].Get<Image>()!.MarkVertices();
        page.Step();
        page.Renderer.ChangedFrames.ShouldBe(changedFrames);
        page.Root.Children[1].Rect.AnchoredPosition += Vector2.One;
        page.Step();
        page.Renderer.ChangedFrames.ShouldBe(changedFrames + 1);
    }

    [Fact]
    public void HiddenFadedAndMaskedElementsCostNothing()
    {
        SceneObject faded,
            list;
        using var page = new Page(
            faded = new("Faded")
            {
                Components = [new CanvasGroup { Alpha = 0.5f }],
                Children = [new("Inner") { Components = [new CanvasGroup { Alpha = 0.5f }], Children = [Box(0)] }],
            },
            list = new("List")
            {
                Rect = At(0, 0, 100, 100),
                Components = [new RectMask()],
                Children = [Box(50), Box(95), Box(150)],
            }
        );
        page.Step();
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([0, 50, 95]);
        page.Renderer.List!.Vertices[0].Color.A.ShouldBe((byte)64);
        page.Renderer.List.Commands.ToArray().Select(command => command.Clip).ShouldBe([null, new Rect(0, 0, 100, 100)]);

        faded.Get<CanvasGroup>()!.Alpha = 0;
        list.IsActive = false;
        page.Step();
        page.Renderer.Quads().ShouldBeEmpty();
    }

    [Fact]
    public void AChildActivatedUnderAnInactiveParentAppearsWithIt()
    {
        SceneObject dialog,
            button;
        using var page = new Page(dialog = new("Dialog") { Rect = Fill(), Children = [Box(1), button = Box(2)] });
        button.IsActive = false;
        page.Step();
        dialog.IsActive = false;
        button.IsActive = true;
        page.Step();
        dialog.IsActive = true;
        page.Step();
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([1, 2]);
    }

    [Fact]
    public void SimilarGraphicsAreBatchedUnlessAnotherIsBetweenThem()
    {
        SceneObject Button(float x) =>
            new("Button")
            {
                Rect = At(0, 0, 10, 10, x),
                Components = [new Image(new Sprite(Stones))],
                Children = [Box(0)],
            };
        using var page = new Page(Button(0), Button(20), Button(40));
        page.Step();
        page.Renderer.List!.Commands.ToArray().Select(command => command.Texture).ShouldBe([Stones, null]);
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([0, 20, 40, 0, 20, 40]);

        page.Root.Children[2].Rect.AnchoredPosition = new Vector2(5, 0);
        page.Step();
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([0, 20, 0, 20, 5, 5]);
    }

    [Fact]
    public void AFrameWithChangesAllocatesNothing()
    {
        var texts = new[] { "18 of 20", "19 of 20" };
        using var page = new Page(
            new SceneObject("List")
            {
                Components = [new VerticalGroup()],
                Children =
                [
                    .. Enumerable
                        .Range(0, 20)
                        .Select(_ => new SceneObject("Row")
                        {
                            Components = [new Label("0"), new LayoutElement { PreferredHeight = 10 }],
                            Children = [Box(0)],
                        }),
                ],
            }
        );
        var rows = page.Root.Children[0].Children;
        for (var i = 0; i < 50; i++)
            Change(i);
        Allocations
            .Measure(() =>
            {
                for (var i = 0; i < 50; i++)
                    Change(i);
            })
            .ShouldBe(0);

        void Change(int step)
        {
            rows[step % 20].Get<Label>()!.Text = texts[step % 2];
            rows[step % 20].Children[0].Rect.AnchoredPosition += Vector2.One;
            rows[step % 20].Get<LayoutElement>()!.PreferredHeight = 10 + step % 3;
            page.Step();
        }
    }
}
