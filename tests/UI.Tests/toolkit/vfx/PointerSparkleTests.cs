/*
 * Presses and releases a button under the pointer sparkle, to check that stars appear at the
 * pointer while it is held, that the click still reaches the button, and that the emitter is gone
 * soon after the release.
 */
using System.Numerics;

public class PointerSparkleTests
{
    [Fact]
    public void StarsAppearWhereThePointerIsHeldTakeNoClickAndLeaveNothingBehind()
    {
        using var root = new RootPage();
        var clicks = 0;
        var button = root.Add(Kit.Button("OK", Rects.Center(200, 60, x: 300, y: -120), new Button { OnClick = () => clicks++ }));
        var sparkle = root.Page.World.Add(PointerSparkle.Build());
        root.Wait(0.1);
        sparkle.GetAllInChildren<Particles>().ShouldBeEmpty();

        root.Page.Press(RootPage.At(button));
        root.Wait(0.1);
        var stars = sparkle.GetAllInChildren<Particles>().ShouldHaveSingleItem();
        stars.Count.ShouldBeGreaterThan(0);
        Vector2.Distance(RootPage.At(stars.Object), RootPage.At(button)).ShouldBeLessThan(1);

        root.Page.Release(RootPage.At(button));
        root.Wait(1.5);
        clicks.ShouldBe(1);
        // Inactive objects are included so that an emitter that was merely hidden would fail the
        // test.
        sparkle.GetAllInChildren<Particles>(includeInactive: true).ShouldBeEmpty();
    }
}
