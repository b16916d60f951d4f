using static ClientMatchmakingPopoverFrontEndUI;
using static Engine.UI.Rects;

/// <summary>The top bar's sign of a running search. Pressing it offers to cancel the search.</summary>
public sealed class ClientTopBarMatchmakingButton : Component
{
    public SceneObject Build()
    {
        var button = Kit.RoundButton("play", Fill(), new Button { OnClick = OnButtonPressed });
        button.Name = "Searching";
        var orbit = new SceneObject("Orbit") { Rect = Fill(), Children = [Kit.Icon("fuse-spark", Center(44, 44, 17, 17))] };
        if (!World.Current.Get<Screen>().IsSoftwareRendered)
            orbit.Add(new Spinner());
        return new("Search")
        {
            Rect = Fill(),
            Components = [this],
            Children = [Kit.Glow(Center(130, 100), Color32.Parse("#FF9C30E0")), button, orbit],
        };
    }

    public void OnButtonPressed() => Open(Clock.RealTime, MatchmakingPopoverMode.Info, onComplete: null);

    protected override void OnEnabled() => this.WhileActive.OnLoggedOut(_ => Object.IsActive = false);
}
