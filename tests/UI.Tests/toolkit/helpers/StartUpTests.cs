/*
 * Checks what happens as the UI starts: the core sets itself up once, the back buffer shrinks for
 * very large windows, and screens keep inside the safe area. The first two tests enter a bare
 * World before they touch the static classes, and the last one uses a page.
 */
using System.Numerics;

public class StartUpTests
{
    [Fact]
    public void OnlyTheFirstCallInitialisesTheUI()
    {
        using var world = new World();
        using var current = world.Enter();
        var core = UICore.Instance; // sets itself up as it comes to life
        core.Init().ShouldBeTrue();
        // A second setup would have left another child, so the single canvas shows that the call
        // above added nothing.
        core.Object.Children.ShouldHaveSingleItem().Get<Canvas>().ShouldNotBeNull();
        world.Get<Input>().AllowsMultiTouch.ShouldBeFalse();
        UICardManager.IsBusy().ShouldBeFalse();
    }

    [Fact]
    public void OnlyVeryLargeWindowsAreDrawnSmaller()
    {
        using var world = new World();
        using var current = world.Enter();
        var screen = world.Get<Screen>();
        screen.NativeSize = new Vector2(1919, 1080);
        DownsizeBackBuffer.DownsizeIfNeeded();
        world.Step(0.02);
        screen.Scale.ShouldBe(1);

        // From here on only the steps of the world react to the new size; DownsizeIfNeeded is not
        // called again.
        screen.NativeSize = new Vector2(2560, 1440); // the player turned to full screen
        world.Step(0.02);
        screen.Scale.ShouldBe(2 / 3f);

        screen.NativeSize = new Vector2(1280, 720);
        world.Step(0.02);
        screen.Scale.ShouldBe(1);
        GraphicsUtil.ScreenScale = 0.05f;
        GraphicsUtil.ScreenScale = 2;
        // Neither value may stick: after 0.05 and then 2 the scale reads 1.
        screen.Scale.ShouldBe(1);
    }

    [Fact]
    public void ScreensKeepClearOfTheNotchUnlessASideIsToIgnoreIt()
    {
        var area = new ScreenSafeArea { IgnoreBottomMargin = true };
        var screen = new SceneObject("Screen") { Rect = Rects.Fill(), Components = [area] };
        using var page = new Page(screen);
        // On a screen of 400 by 300 the anchors are 40 / 400 = 0.1 and 360 / 400 = 0.9 across, and
        // 270 / 300 = 0.9 at the top. The bottom would be 30 / 300 = 0.1, but it is ignored and
        // stays 0.
        page.World.Get<Screen>().SafeArea = new Rect(40, 30, 320, 240);
        page.Step();
        (screen.Rect.AnchorMin, screen.Rect.AnchorMax).ShouldBe((new Vector2(0.1f, 0), new Vector2(0.9f, 0.9f)));

        area.IgnoreLeftMargin = true;
        area.IgnoreRightMargin = true;
        area.IgnoreTopMargin = true;
        page.Step();
        (screen.Rect.AnchorMin, screen.Rect.AnchorMax).ShouldBe((Vector2.Zero, Vector2.One));
    }
}
