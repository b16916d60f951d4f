using System.Numerics;
using static Engine.UI.Rects;

public class HairlineTests
{
    [Fact]
    public void AHairlineFollowsTheWindowButIsNeverThinnerThanAPixel()
    {
        using var page = new Page(new SceneObject("Rule") { Rect = Center(100, 1), Components = [new Hairline()] });
        page.Canvas.ReferenceSize = new Vector2(400, 300);

        DrawnSizeAt(scale: 2).ShouldBe(new Vector2(200, 2));
        DrawnSizeAt(scale: 0.5f).ShouldBe(new Vector2(50, 1));

        Vector2 DrawnSizeAt(float scale)
        {
            page.World.Get<Screen>().Size = new Vector2(400, 300) * scale;
            page.Step();
            return page.Renderer.Quads().ShouldHaveSingleItem().Size;
        }
    }
}
