using Tarvel.Infrastructure;

/// <summary>Two people with real boards in a match that the game server hosts.</summary>
public sealed class HostedChatTests : IDisposable
{
    private readonly TestCluster cluster = new();
    private readonly TestGameClient ada;
    private readonly TestGameClient bob;

    public HostedChatTests()
    {
        var server = cluster.StartServer();
        ada = cluster.StartPlayer(server, "Ada", InstallBoard);
        bob = cluster.StartPlayer(server, "Bob", InstallBoard);
        TestGameClient[] players = [ada, bob];
        Array.ForEach(players, static player => player.Search(MatchmakingType.Casual));
        Array.ForEach(players, static player => player.Accept(LobbyType.Matchmade));
        Array.ForEach(players, static player => player.JoinStartedMatch(LobbyType.Matchmade));
        cluster.AdvanceUntil(() => players.Any(static player => player.Get(IsAskedToAct)));
    }

    public void Dispose()
    {
        var errors = cluster.Errors.ToList();
        cluster.Dispose();
        errors.ShouldBeEmpty();
    }

    [Fact]
    public void AnEmoteAndATouchedCardAppearOnTheOpponentsBoard()
    {
        foreach (var (sender, receiver, text) in new[] { (ada, bob, "Thanks!"), (bob, ada, "Laugh") })
        {
            Press(sender, () => sender.World.FindNamed("chat")!.Rect);
            Press(sender, () => sender.World.FindNamed(text)!.Rect);
            cluster.StepUntil(() => GetBubbleText(receiver, seat: 1) == text);
            GetBubbleText(sender, seat: 0).ShouldBe(text);
            GetBubbleText(sender, seat: 1).ShouldNotBe(text);
        }

        Press(ada, static () => UIManager.GetCardHandAnchorByIndex(UIManager.GetNumCardsInHand(0) - 1)!);
        cluster.StepUntil(() => bob.Get(static () => UIManager.GetOpponentInteractions()!.Lifted) is not null);
    }

    [Fact]
    public void APlayerCannotForgeTheAnnouncementOfAChoice()
    {
        List<string> received = [];
        bob.Do(() => MatchInteractions.Instance.OnEmoteMessageReceived += (_, emote) => received.Add(emote.EmoteText));
        ada.Do(static () =>
        {
            var sender = MatchInteractions.Instance.Sender!;
            sender.SendEmoteMessage(EmoteDatabase.Instance.First(static emote => emote.m_GameEmote));
            sender.SendEmoteMessage(EmoteDatabase.Instance.First(static emote => emote.EmoteText == "Thanks!"));
        });
        cluster.StepUntil(() => received.Contains("Thanks!"));
        received.ShouldBe(["Thanks!"]);
    }

    private static void InstallBoard(World world)
    {
        world.Resources = new Resources(Application.FindContent());
        world.Get<Screen>().Size = new(UIRoot.Width, UIRoot.Height);
        BoardScene.Register();
    }

    private static bool IsAskedToAct() => UIManager.GetCardDroppedOnBuffLaneCallback() is not null;

    private static string? GetBubbleText(TestGameClient player, int seat) =>
        player.Get(() => UIManager.GetGameChat()!.GetBubble(seat).Shown?.EmoteText);

    private void Press(TestGameClient player, Func<RectPlacement> findTarget)
    {
        var input = player.World.Get<Input>();
        var pixel = player.Get(() => TestBoard.PixelOf(findTarget()));
        input.PressPointer(pixel);
        cluster.Step(frames: 24);
        input.ReleasePointer(pixel);
        cluster.Step(frames: 20);
    }
}
