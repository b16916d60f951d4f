/// <summary>Shows the player's missions above a screen, as they are when it opens. A click closes it.</summary>
public sealed class ClientMissionsOverlayUI : ClientUIOverlay, IRegisteredUI
{
    private readonly MissionBoard board = new(onUnlockInfoClicked: null);

    public override bool VisibleInGame => false;

    public override bool VisibleOnFrontendByDefault => false;

    public SceneObject Build()
    {
        var overlay = AwardStage.Create("Missions", new CanvasGroup(), board.Build());
        overlay.Add(new Button { Colors = null, OnClick = Hide });
        return overlay;
    }

    public void UpdateMissions()
    {
        if (LocalPlayer.Get<MissionComponentClient>() is { } missions)
            board.Show(missions, serverUtcNow: null);
    }

    protected override void OnEnabled() => UpdateMissions();
}
