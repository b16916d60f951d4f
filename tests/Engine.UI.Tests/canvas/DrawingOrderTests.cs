using System.Numerics;
using Engine.UI;
using static Engine.UI.Rects;

namespace Canvases;

public class DrawingOrderTests
{
    private static readonly PixelTexture Other = new(4, 4);

    private static SceneObject Box(float x, params Component[] more) =>
        new("Box") { Rect = At(0, 0, 10, 10, x), Components = [new Image(), .. more] };

    [Fact]
    public void LayersComeBeforeOrdersAndThoseBeforeTheTree()
    {
        using var page = new Page(
            Box(0),
            Box(1, new Engine.UI.Canvas { HasOwnOrder = true, Order = 5 }),
            Box(2, new Engine.UI.Canvas { HasOwnOrder = true, Order = -1 }),
            Box(3, new Engine.UI.Canvas { HasOwnOrder = true, SortingLayer = "Back", Order = 9 }),
            Box(4));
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
        var pictures = page.Renderer.Pictures;
        page.Step();
        page.Renderer.Pictures.ShouldBe(pictures);
        page.Root.Children[1].Rect.AnchoredPosition += Vector2.One;
        page.Step();
        page.Renderer.Pictures.ShouldBe(pictures + 1);
    }

    [Fact]
    public void HiddenFadedAndMaskedElementsCostNothing()
    {
        SceneObject faded, list;
        using var page = new Page(
            faded = new("Faded") { Components = [new CanvasGroup { Alpha = 0.5f }], Children = [new("Inner") { Components = [new CanvasGroup { Alpha = 0.5f }], Children = [Box(0)] }] },
            list = new("List") { Rect = At(0, 0, 100, 100), Components = [new RectMask()], Children = [Box(50), Box(95), Box(150)] });
        page.Step();
        page.Renderer.Quads().Select(quad => quad.X).ShouldBe([0, 50, 95]);
        page.Renderer.List!.Vertices[0].Color.A.ShouldBe((byte)64);
        page.Renderer.List.Commands.ToArray().Select(command => command.Clip).ShouldBe([null, new Rect(0, 0, 100, 100)]);

        faded.Get<CanvasGroup>()!.Alpha = 0;
        list.IsActive = false;
        page.Step();
        page.Renderer.Quads().ShouldBeEmpty();
    }
}
