/// <summary>Lets the back key press a button, if the player could press it, too: visible, with nothing over its middle.</summary>
public sealed class UIAndroidBackButton : Component
{
    private readonly List<Hit> hits = [];

    public required Button backOrCloseButton;
    public bool triggerEvenIfNotInteractable;

    protected override void OnUpdate()
    {
        if (!World.Get<Input>().IsPressed(Key.Escape) || (!backOrCloseButton.IsInteractable && !triggerEvenIfNotInteractable))
            return;
        // A popup that closes bares the button of the screen below, for which this press was not meant.
        var lastUse = World.Get<LastUse>();
        if (lastUse.Frame == Clock.Frame || !IsOnTop())
            return;
        lastUse.Frame = Clock.Frame;
        backOrCloseButton.Click();
    }

    private bool IsOnTop()
    {
        var button = backOrCloseButton.Object;
        if (button.GetInParents<Canvas>() is not { } canvas)
            return false;
        hits.Clear();
        World.Get<Pointers>().Cast(ScreenPoints.ToScreen(canvas.Root.Camera, button.Rect.Center), hits);
        return hits is [{ Object: { } first }, ..] && first.IsChildOf(button);
    }

    private sealed class LastUse
    {
        public long Frame = -1;
    }
}
