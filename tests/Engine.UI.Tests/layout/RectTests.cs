using System.Numerics;
using static Engine.UI.Rects;

namespace Layout;

public class RectTests
{
    [Fact]
    public void AScreenIsOneDeclaredTree()
    {
        SceneObject lane,
            hand;
        using var page = new Page(
            lane = new("Lane") { Rect = Stretch(height: 0.6f), Children = [new("Card") { Rect = At(1, 1, 50, 60, -10, -10) }] },
            hand = new("Hand") { Rect = Bottom(80, margin: 5) }
        );

        WorldRect(lane).ShouldBe(new Rect(0, 120, 400, 180));
        WorldRect(hand).ShouldBe(new Rect(5, 5, 390, 80));
        WorldRect(lane.Children[0]).ShouldBe(new Rect(340, 230, 50, 60));
    }

    [Fact]
    public void OffsetsAnchorsAndSizeAgree()
    {
        using var page = new Page(new SceneObject("Box") { Rect = Fill(10, 20, 30, 40) });
        var box = page.Root.Children[0].Rect;
        (box.OffsetMin, box.OffsetMax).ShouldBe((new Vector2(10, 40), new Vector2(-30, -20)));

        box.Pivot = new Vector2(0, 1);
        box.OffsetMax = new Vector2(-50, -20);
        box.OffsetMin = new Vector2(10, 40);
        (box.OffsetMin, box.OffsetMax, box.Size).ShouldBe((new Vector2(10, 40), new Vector2(-50, -20), new Vector2(340, 240)));
        box.Size = new Vector2(100, 50);
        box.SizeDelta.ShouldBe(new Vector2(-300, -250));
        box.AnchoredPosition = new Vector2(float.NaN, 0);
        float.IsNaN(box.Position.X).ShouldBeFalse();

        var position = box.Position;
        box.Position = new Vector3(7, 8, 9);
        box.Position.ShouldBe(new Vector3(7, 8, 9));
        box.Position = position;
        page.World.Get<Engine.UI.Screen>().Size = new Vector2(800, 300);
        page.Step();
        box.Width.ShouldBe(500);
    }

    [Fact]
    public void SizeListenersAreNotifiedOfEveryChange()
    {
        var events = new List<Vector2>();
        using var page = new Page(
            new SceneObject("Outer")
            {
                Rect = Stretch(0.5f),
                Children = [new("Inner") { Rect = Fill(), Components = [new SizeListener(events)] }],
            }
        );
        page.Step();
        page.Step();
        page.Root.Children[0].Rect.AnchorMax = Vector2.One;
        page.Step();
        events.ShouldBe([new Vector2(200, 300), new Vector2(400, 300)]);
    }

    private sealed class SizeListener(List<Vector2> events) : Component, ISizeListener
    {
        public void OnSizeChanged() => events.Add(this.Rect.Size);
    }

    private static Rect WorldRect(SceneObject it)
    {
        var corners = new Vector3[4];
        it.Rect.GetCorners(corners);
        return Rect.FromEdges(corners[0].X, corners[0].Y, corners[2].X, corners[2].Y);
    }
}
