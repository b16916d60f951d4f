using System.Numerics;

public sealed class NoticeTests : IDisposable
{
    private readonly RootPage root = new();

    public void Dispose() => root.Dispose();

    [Fact]
    public void ATooltipStaysInsideTheWindowAndGoesWithItsOwner()
    {
        var button = root.Add(Kit.RoundButton("home", Rects.At(1, 1, 52, 52), new Button()).WithTooltip("Back to the main menu"));
        root.Hover(button);
        TextsOn(UILayers.Tooltip).ShouldBeEmpty();

        root.Wait(Tooltip.DelaySeconds + 0.1);
        var view = UIRoot.Instance.SharedCanvas(UILayers.Tooltip).Children.ShouldHaveSingleItem();
        (RootPage.At(view).X + view.Rect.Width / 2).ShouldBe(1280, 0.1f);
        UIHelpers.GetWorldRect(view.Rect).Overlaps(UIHelpers.GetWorldRect(button.Rect)).ShouldBeFalse();

        button.IsActive = false;
        root.Page.Step();
        TextsOn(UILayers.Tooltip).ShouldBeEmpty();
    }

    [Fact]
    public void AClickKeepsTheTooltipAwayUntilTheMouseMovesOn()
    {
        var group = new CanvasGroup();
        var button = root.Add(Kit.RoundButton("home", Rects.Center(52, 52), new Button()).WithTooltip("Back to the main menu"));
        button.Add(group);
        root.Hover(button);

        // Shorter than a frame, as on a slow computer.
        root.Page.Input.PressPointer(RootPage.At(button));
        root.Page.Input.ReleasePointer(RootPage.At(button));
        root.Page.Step();

        // As in the fade to the next screen.
        group.BlocksPointer = false;
        root.Hover(button);
        group.BlocksPointer = true;
        root.Hover(button);
        root.Wait(Tooltip.DelaySeconds + 0.1);
        TextsOn(UILayers.Tooltip).ShouldBeEmpty();

        // Still on the button.
        root.Page.Input.MovePointer(RootPage.At(button) + new Vector2(12, 0));
        root.Wait(Tooltip.DelaySeconds + 0.1);
        TextsOn(UILayers.Tooltip).ShouldHaveSingleItem();
    }

    [Fact]
    public void ToastsShowOneAtATimeOnceEachAndLetClicksThrough()
    {
        var clicks = 0;
        root.Add(Kit.Button("Below", Rects.Fill(), new Button { OnClick = () => clicks++ }));
        Toasts.Show("first");
        Toasts.Show("second");
        Toasts.Show("first");

        root.Wait(1);
        TextsOn(UILayers.Toast).ShouldBe(["first"]);
        root.Page.Drag(new Vector2(640, 615), new Vector2(640, 615));
        clicks.ShouldBe(1);

        root.Wait(Toasts.HoldSeconds);
        TextsOn(UILayers.Toast).ShouldBe(["second"]);
        root.Wait(Toasts.HoldSeconds + 1);
        TextsOn(UILayers.Toast).ShouldBeEmpty();
    }

    private static IEnumerable<string> TextsOn(string layer) =>
        UIRoot.Instance.SharedCanvas(layer).GetAllInChildren<Label>().Select(static label => label.Text);
}
