/// <summary>
/// Plays one practice match after another with the pointer, each against the next opponent and with the next deck. It plays them
/// to their end, clicks through the awards, and rests on the main menu in between.
/// </summary>
public sealed class PracticePlayer : Component
{
    private const float SecondsBetweenClicks = 0.5f;
    private const float RestSeconds = 4;

    /// <summary>
    /// After the awards the renderer frees textures and returns spare memory over 45 frames. A busy machine draws fewer in
    /// <see cref="RestSeconds"/>, and a figure that is read before then is up to 60 MB too high.
    /// </summary>
    private const int RestFrames = 90;

    private const int OpponentCount = 6;

    private readonly PointerPlayer boardPlayer = new() { IsEnabled = false };
    private ScriptedMouse mouse = null!;
    private bool isDeckChosen;

    /// <summary>A match counts at the end of the rest that follows it.</summary>
    public int MatchesPlayed { get; private set; }

    private static ClientUI UI => ClientUI.Instance;

    private ClientUIFullScreenSequence? Sequence =>
        World.FindAll<ClientUIFullScreenSequence>().FirstOrDefault(static sequence => sequence.IsLive);

    /// <summary>Gives a player's server half the starter deck of each order. Call it inside the server's world.</summary>
    public static void GiveDecks(SceneObject player)
    {
        var library = player.Get<CardLibraryServer>()!;
        foreach (var deck in CardsAsset.Instance.Where(static deck => Enum.GetNames<CardData.Order>().Contains(deck.Id)))
        {
            foreach (var card in deck.DeckAndHero.Where(library.CanAddDigitalCopy))
                library.AddDigitalCopy(card);
            player.Get<DeckListServer>()!.SubmitGrantedDeck(UserDeck.FromDeck(deck), static _ => { });
        }
    }

    protected override void OnStarted()
    {
        mouse = new ScriptedMouse(World);
        Object.Add(boardPlayer);
        Run(Play());
    }

    private static SceneObject? FindButton(params string[] texts) =>
        texts.Select(PressableControls.Find).FirstOrDefault(static button => button is not null)?.Object;

    private static SceneObject? FindEntry<T>(int index)
        where T : Component
    {
        var entries = PressableControls.FindAll().FindAll(static control => control.Object.GetInParents<T>() != null);
        return entries.Count > 0 ? entries[index % entries.Count].Object : null;
    }

    private IEnumerator<Wait?> Play()
    {
        while (true)
        {
            while (!UI.IsInGame)
                yield return Run(Click(FindWayOn() ?? FindWayToMatch()));

            boardPlayer.IsEnabled = true;
            yield return Wait.Until(static () => !UI.IsInGame);
            boardPlayer.IsEnabled = false;

            var restStart = Clock.Time;
            var restFirstFrame = Clock.Frame;
            while (Clock.Time - restStart < RestSeconds || Clock.Frame - restFirstFrame < RestFrames)
            {
                var wayOn = FindWayOn();
                if (wayOn is not null || UI.CurrentScreen is not ClientMainMenuUI)
                {
                    restStart = Clock.Time;
                    restFirstFrame = Clock.Frame;
                }
                yield return Run(Click(wayOn));
            }
            MatchesPlayed++;
        }
    }

    private IEnumerator<Wait?> Click(SceneObject? target)
    {
        if (target is not null)
            yield return Run(mouse.Click(PressableControls.PlaceOf(target)));
        yield return Wait.Seconds(SecondsBetweenClicks);
    }

    /// <summary>Returns what ends the award or popup that is shown, or null if there is none.</summary>
    private SceneObject? FindWayOn() => Sequence is { } sequence ? FindButton("Continue") ?? sequence.Object : FindButton("OK");

    /// <summary>Returns what to press next, or null to wait.</summary>
    private SceneObject? FindWayToMatch()
    {
        if (UI.IsTransitioning)
            return null;
        if (UI.CurrentScreen is not ClientSelectDeckUI)
        {
            isDeckChosen = false;
            return UI.CurrentScreen is ClientPlayAIUI ? FindEntry<FrontEndImageButton>(MatchesPlayed) : FindButton("Practice", "Play");
        }
        if (isDeckChosen)
            return FindButton("Play");

        // One more step after each round of opponents, so that the pairs differ too.
        var deck = FindEntry<FrontEndImageToggle>(MatchesPlayed + MatchesPlayed / OpponentCount);
        isDeckChosen = deck is not null;
        return deck;
    }
}
