using System.Numerics;

public class UIRootTests
{
    [Theory]
    [InlineData(960, 540, 1280, 720)]
    [InlineData(1024, 768, 1280, 960)]
    [InlineData(2560, 1080, 1706.67f, 720)]
    public void TheReferenceAreaStaysInViewAndTenWorldUnitsHigh(int width, int height, float canvasWidth, float canvasHeight)
    {
        using var root = new RootPage();
        var area = root.Add(new SceneObject("Area") { Rect = Rects.Center(1280, 720) });
        root.Page.World.Get<Screen>().Size = new Vector2(width, height);
        root.Page.Step();

        Vector2.Distance(root.Canvas.Rect.Size, new Vector2(canvasWidth, canvasHeight)).ShouldBeLessThan(0.01f);
        UIHelpers.GetWorldRect(area.Rect).Height.ShouldBe(10, 0.001f);
        var topRight = root.Canvas.Rect.PointToWorld(new Vector3(canvasWidth, canvasHeight, 0) / 2);
        Vector3.Distance(UIRoot.Instance.ScreenToWorld(new Vector2(width, height)), topRight).ShouldBeLessThan(0.001f);
    }

    [Theory]
    [InlineData(400, 100, 1, 0.5f)]
    [InlineData(100, 100, 0.5f, 1)]
    public void ABackdropIsCroppedInsteadOfStretched(float width, float height, float shownWidth, float shownHeight)
    {
        var backdrop = Backdrop.Create(new Sprite(new PixelTexture(20, 10)));
        using var page = new Page(new SceneObject("Window") { Rect = Rects.Center(width, height), Children = [backdrop] });
        page.Step();
        var vertices = Stage.Of(page.World).DrawList.Vertices;
        (vertices[2].Uv0 - vertices[0].Uv0).ShouldBe(new Vector2(shownWidth, shownHeight));
    }
}
