public sealed class ImageAlphaTests
{
    [Fact]
    public void OnlyAChangeOfAlphaReachesTheImage()
    {
        using var world = new World();
        using var current = world.Enter();
        var image = new Image { Color = new Color(1, 0, 0, 0.5f) };
        var driver = new Frontend_ImageButton_Image_SetAlpha();
        world.Add(new SceneObject("Picture") { Rect = Rects.Fill(), Components = [image, driver] });
        world.StepFor(0.1, frameSeconds: 0.02);
        image.Alpha.ShouldBe(0.5f);

        driver.m_Alpha = 0.25f;
        world.StepFor(0.1, frameSeconds: 0.02);

        image.Color.ShouldBe(new Color(1, 0, 0, 0.25f));
    }
}
