/// <content>Entering and leaving matches with the pointer.</content>
public sealed partial class TestShell
{
    /// <summary>The full-screen sequence that is shown, or null.</summary>
    public ClientUIFullScreenSequence? CurrentSequence =>
        World.FindAll<ClientUIFullScreenSequence>().FirstOrDefault(static sequence => sequence.IsLive);

    /// <summary>All that <see cref="ClickThroughSequences"/> has returned.</summary>
    public List<string> ShownSequences { get; } = [];

    /// <summary>Goes from the main menu to the countdown of a practice match.</summary>
    public void StartPractice()
    {
        Press("Play");
        Press("Practice");
        WaitFor<ClientPlayAIUI>();
        ClickThroughSequences();
        Press("Doctor Vesper");
        ChooseFirstDeck();
        WaitFor<ClientLobbyFormationUI>();
    }

    /// <summary>Starts the front end for a player with six decks, who then plays practice matches whenever time passes.</summary>
    public PracticePlayer StartPracticeMatches()
    {
        StartAtMainMenu(static player =>
        {
            player.SkipOnboarding();
            player.DoOnServer<DeckListServer>(static decks => PracticePlayer.GiveDecks(decks.Object));
        });
        return World.Add(new SceneObject("Player")).Add(new PracticePlayer());
    }

    /// <summary>Goes from the main menu through the play menu and back, with a search running.</summary>
    public void StartSearch(MatchmakingType type)
    {
        Press("Play");
        WaitFor<ClientPlayUI>();
        ClickThroughSequences();
        Press(type.ToString());
        ClickThroughSequences();
        WaitFor<ClientMainMenuUI>();
    }

    public void ChooseFirstDeck()
    {
        Press(WaitFor<ClientSelectDeckUI>().Slots[0].Object);
        Press("Play");
    }

    public void WaitForBoard() =>
        Cluster.AdvanceUntil(() =>
            Player.Get(() => UI.IsInGame && World.Find<UIGameBoard>() != null && !ClientUI.IsPreGameLoadingScreenActive())
        );

    /// <summary>Gives the match up as the board's button does.</summary>
    public void Forfeit()
    {
        Player.Do(UIManager.ForceQuitButtonClicked);
        Press("Forfeit");
    }

    /// <summary>Has the server end its only running match, as if one side had given up.</summary>
    public void EndMatchAgainstAI(bool playerWins)
    {
        var board = Server.Matches.Last(static match => !match.HasFinished).Board!.Board;
        Server.Do(() => board.OnForfeit(board.Controllers.FindIndex(seat => (seat is ServerController) != playerWins)));
    }

    /// <summary>Waits until the match is over and the front end is back.</summary>
    public void WaitForMatchEnd() => Cluster.AdvanceUntil(() => Player.Get(() => !UI.IsInGame && UI.CurrentScreen is not null));

    /// <summary>Clicks until no sequence has come up for a second. Returns the classes of those shown, or the titles of popups.</summary>
    public List<string> ClickThroughSequences()
    {
        const double SecondsBetweenClicks = 0.5;
        const int MaxClicks = 200;
        List<string> shown = [];
        for (var quietSpells = 0; quietSpells < 2; quietSpells++)
        {
            Cluster.Advance(SecondsBetweenClicks);
            if (CurrentSequence is not { } sequence)
                continue;
            shown.Add(sequence is ClientInfoPopupOverlay ? sequence.Object.GetInChildren<Label>()!.Text : sequence.GetType().Name);
            var isDone = false;
            sequence.WhenDone(() => isDone = true);
            for (var clicks = 0; !isDone; clicks++)
            {
                if (clicks == MaxClicks)
                    throw new InvalidOperationException($"{sequence.GetType().Name} does not end");
                if (
                    FindPressable().Find(control => control.Object.IsChildOf(sequence.Object) && control.Object.Name == "Continue") is
                    { } button
                )
                    Press(button.Object);
                else
                    Press(sequence.Object);
                if (!isDone)
                    Cluster.Advance(SecondsBetweenClicks);
            }
            quietSpells = -1;
        }
        ShownSequences.AddRange(shown);
        return shown;
    }
}
