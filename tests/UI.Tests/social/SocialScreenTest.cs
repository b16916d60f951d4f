/// <summary>A player at the main menu with a deck, and another player without screens.</summary>
public abstract class SocialScreenTest : IDisposable
{
    /// <summary>It would be drawn as a bold "Bob" if it were not escaped.</summary>
    protected const string BobName = "<b>Bob</b>";

    protected SocialScreenTest(Action<World>? configure = null)
    {
        Shell = new TestShell(configure + (static world => world.FixTag("player")));
        Shell.StartAtMainMenu(static player => player.GiveDeck(PlayerMatchExt.DefaultDeckId));
        Bob = Shell.Cluster.StartPlayer(
            Shell.Server,
            BobName,
            world =>
            {
                HeadlessBoards.Install(world);
                configure?.Invoke(world);
            }
        );
        BobDeck = Bob.GiveDeck(PlayerMatchExt.DefaultDeckId);
    }

    protected TestShell Shell { get; }

    protected TestGameClient Ada => Shell.Player;

    protected TestGameClient Bob { get; }

    protected UserDeck BobDeck { get; }

    protected ClientSocialPanelController Panel => Shell.UI.TopBarOverlay.ClientFriendsView;

    protected Button SocialButton => Shell.UI.TopBarOverlay.SocialButton.Button;

    protected bool HasBadge => Shell.UI.TopBarOverlay.SocialButton.SocialButtonEventBadge.IsActive;

    public void Dispose()
    {
        Shell.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Opens the panel and waits until its rows have turned in.</summary>
    protected void OpenPanel()
    {
        Shell.Press(SocialButton.Object);
        Shell.Wait(1.5);
    }

    protected void ShowList(SocialFilter filter)
    {
        Shell.Press(filter.ToString());
        Shell.Wait(1);
    }

    protected void BecomeFriends()
    {
        Ada.Befriend(Bob);
        Bob.Befriend(Ada);
    }
}
