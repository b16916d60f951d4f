/// <summary>
/// Uses the game's window with the pointer, from the first screen to the goal of its role, and prints <see cref="Milestones"/>.
/// </summary>
internal sealed class WindowPlayer(Role role) : Component
{
    /// <summary>The real time after which it gives up on a milestone.</summary>
    public const int MaxSeconds = 480;

    private const float SecondsBetweenClicks = 0.5f;
    private const int RankedTurns = 2;

    /// <summary>At normal speed, 30 practice matches take hours.</summary>
    private const float PracticeTimeScale = 10;

    private readonly PointerPlayer boardPlayer = new() { IsEnabled = false };
    private double deadline;

    private static ClientUI UI => ClientUI.Instance;

    private static OnboardingControllerClient? Onboarding => LocalPlayer.Get<OnboardingControllerClient>();

    private UIGameBoard? Board => World.Find<UIGameBoard>();

    private ClientUIFullScreenSequence? Sequence =>
        World.FindAll<ClientUIFullScreenSequence>().FirstOrDefault(static sequence => sequence.IsLive);

    private string Moves => string.Join(", ", boardPlayer.Moves.Select(static move => $"{move.Value} {move.Key}"));

    protected override void OnStarted()
    {
        deadline = Clock.RealTime + MaxSeconds;
        Object.Add(boardPlayer);
        Run(
            role switch
            {
                Role.NewPlayer => WinFirstTutorial(),
                Role.RankedPlayer => PlayRankedTurns(),
                _ => PlayPracticeMatches(),
            }
        );
        Run(FailAtDeadline());
    }

    private IEnumerator<Wait?> WinFirstTutorial()
    {
        yield return Run(WaitForName());
        yield return Wait.Until(() => UI.IsInGame && UIManager.Instance != null);
        yield return Wait.Until(() => PointerPlayer.IsAsked || UIManager.GetDialogManager()?.GetTutorialDialog().IsShown == true);
        StartPlaying();
        yield return Wait.Until(() => !UI.IsInGame && Sequence is ClientAwardExperienceUI);

        var next = World.Find<OnboardingControllerServer>()!.GetNextTutorialMatch();
        if (next == TutorialMatch.Match2)
            Reach(Milestones.Done, $"{boardPlayer.TutorialSteps.Distinct().Count()} steps, {Moves}");
        else
            World.Application.Fail($"play-check: the next tutorial is {next}");
    }

    private IEnumerator<Wait?> PlayRankedTurns()
    {
        yield return Wait.Until(() => World.Find<ClientUI>() != null && Onboarding?.OnboardingProgress == OnboardingConfig.FinalProgress);
        yield return Run(WaitForName());

        var mouse = new ScriptedMouse(World);
        var isDeckChosen = false;
        while (!UI.IsInGame)
        {
            var deckSlot = UI.CurrentScreen is ClientSelectDeckUI decks && !isDeckChosen ? FindFirstDeck(decks) : null;
            isDeckChosen = UI.CurrentScreen is ClientSelectDeckUI && (isDeckChosen || deckSlot is not null);
            if ((deckSlot ?? FindWayToRankedMatch()) is { } target)
                yield return Run(mouse.Click(PressableControls.PlaceOf(target)));
            yield return Wait.Seconds(SecondsBetweenClicks);
        }

        yield return Wait.Until(() => Board?.Config is not null && UIManager.GetHero(0) != null);
        StartPlaying();
        for (var turn = 0; turn < RankedTurns; turn++)
        {
            yield return Wait.Until(static () => UIManager.GetHero(0)!.HasTurn);
            yield return Wait.Until(static () => UIManager.GetHero(1)!.HasTurn);
        }

        // Turns also end when their time runs out.
        if (boardPlayer.Moves.Count > 0)
            Reach(Milestones.Done, $"{RankedTurns} turns, {Moves}");
        else
            World.Application.Fail("play-check: the board never asked for a move");
    }

    private IEnumerator<Wait?> PlayPracticeMatches()
    {
        Object.Add(new OnboardingSkipper());
        yield return Wait.Until(() => World.Find<ClientUI>() != null && Onboarding?.OnboardingProgress == OnboardingConfig.FinalProgress);
        yield return Run(WaitForName());

        PracticePlayer.GiveDecks(World.Find<DeckListServer>()!.Object);
        var player = Object.Add(new PracticePlayer());
        for (var match = 1; ; match++)
        {
            while (player.MatchesPlayed < match)
            {
                Clock.Scale = UI.IsInGame ? PracticeTimeScale : 1;
                yield return null;
            }
            Reach($"{Milestones.AfterMatch} {match}:", $"{Environment.WorkingSet}");
        }
    }

    private static SceneObject? FindFirstDeck(ClientSelectDeckUI decks) =>
        PressableControls.FindAll().Find(control => decks.Slots.Any(slot => control.Object.IsChildOf(slot.Object)))?.Object;

    /// <summary>Returns what to press next, or null to wait. It decides by what is shown, so a prompt that ran out is no harm.</summary>
    private SceneObject? FindWayToRankedMatch()
    {
        if (Sequence is { } sequence)
            return PressableControls.Find("Continue")?.Object ?? sequence.Object;
        var isSearching = LocalPlayer.Get<LobbyManagerClient>()?.IsFormationInProgress(LobbyType.Matchmade) == true;
        string[] buttons =
            UI.CurrentScreen is ClientSelectDeckUI ? ["OK", "Play"]
            : isSearching ? ["OK", "Ready!"]
            : ["OK", "Ranked", "Play"];
        return buttons.Select(PressableControls.Find).FirstOrDefault(static button => button is not null)?.Object;
    }

    /// <summary>The check types the name on the display's keyboard.</summary>
    private IEnumerator<Wait?> WaitForName()
    {
        yield return Wait.Until(() =>
            World.Find<ClientUI>()?.CurrentScreen is ClientEnterNameUI && World.FindAll<TextField>().Any(static box => box.IsFocused)
        );
        Reach(Milestones.AskedForName);
        yield return Wait.Until(static () => UI.CurrentScreen is not ClientEnterNameUI);
    }

    private void StartPlaying()
    {
        Reach(Milestones.OnBoard, Board!.Config!.PlayerNames[Board.PhysicalPlayerID(1)]);
        boardPlayer.IsEnabled = true;
    }

    private void Reach(string milestone, string detail = "")
    {
        Console.WriteLine($"{milestone} {detail}");
        deadline = Clock.RealTime + MaxSeconds;
    }

    private IEnumerator<Wait?> FailAtDeadline()
    {
        yield return Wait.Until(() => Clock.RealTime > deadline);
        var controls = string.Join(", ", PressableControls.FindAll().Select(static control => control.Object.Name));
        World.Application.Fail($"play-check: stuck on {World.Find<ClientUI>()?.CurrentScreen} after [{Moves}]. It offers: {controls}");
    }
}
