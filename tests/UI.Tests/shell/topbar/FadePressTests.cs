/// <summary>Presses on the top bar, and Escape, while one screen fades into another.</summary>
public sealed class FadePressTests : SocialScreenTest
{
    public FadePressTests() => Ada.SkipOnboarding();

    [Theory]
    [InlineData("Escape")]
    [InlineData("Home")]
    [InlineData("Profile")]
    public void APracticeMatchThatFormsIsNotLeft(string press)
    {
        Shell.Press("Play");
        Shell.Press("Practice");
        Shell.WaitFor<ClientPlayAIUI>();
        Shell.ClickThroughSequences();
        Shell.Press("Doctor Vesper");
        Shell.ChooseFirstDeck();

        PressDuringFade(press);

        Shell.WaitForBoard();
    }

    [Fact]
    public void AnAcceptedChallengeCanStillBeCancelled()
    {
        BecomeFriends();
        Bob.Challenge(Ada);
        Shell.Press("ACCEPT!");
        Shell.ChooseFirstDeck();

        PressDuringFade("Home");
        Shell.WaitFor<ClientLobbyFormationUI>();
        Shell.Press("Cancel");

        Shell.WaitFor<ClientMainMenuUI>();
    }

    [Fact]
    public void ADoubleClickOnBackDoesNotOpenTheOptions()
    {
        Shell.Press("Play");
        Shell.WaitFor<ClientPlayUI>();

        // The main menu has its options button in the same place.
        var back = Shell.Find("Back").Object;
        Shell.Press(back);
        Shell.Wait(0.15);
        Shell.Press(back);
        Shell.Wait(1);

        Shell.UI.CurrentScreen.ShouldBeOfType<ClientMainMenuUI>();
    }

    [Fact]
    public void TheBarCanBePressedAgainAfterAConnectionIsLostDuringAFade()
    {
        Shell.Press("Play");
        Shell.UI.IsTransitioning.ShouldBeTrue();
        Shell.CutConnection();
        Shell.WaitUntil(static () => LocalPlayer.IsOnline);

        Shell.Press("Home");
        Shell.WaitFor<ClientMainMenuUI>();
        Shell.Press("Profile");
        Shell.WaitFor<ClientUserProfileUI>();
    }

    private void PressDuringFade(string press)
    {
        Shell.WaitUntil(() => Shell.UI.IsTransitioning);
        Shell.Cluster.Step(frames: 2);
        if (press == "Escape")
            Shell.Type(Key.Escape);
        else
            Shell.Press(Shell.UI.TopBarOverlay.Object.GetAllInChildren<Button>().Single(button => button.Object.Name == press).Object);
    }
}
