using System.Numerics;
using static UIDialogManager;

/// <summary>Whole matches that a <see cref="PointerPlayer"/> plays. "tools/board play" plays many more.</summary>
public class PlayedMatchTests
{
    [Theory]
    [InlineData(BoardCouch.Mode.VersusAI, 0)]
    [InlineData(BoardCouch.Mode.VersusAI, 1)]
    [InlineData(BoardCouch.Mode.TwoPlayer, 2)]
    public void AMatchOnTheDeviceIsPlayedToItsEnd(BoardCouch.Mode mode, int number)
    {
        var player = new PointerPlayer(number);
        using var match = PointerMatch.WithRandomDecks(player, number, mode);
        match.PlayToEnd();

        match.Errors.ShouldBeEmpty();
        ((string[])["drag", "tap", "pass"]).ShouldBeSubsetOf(player.Moves.Keys);
    }

    [Fact]
    public void AQuestionThatThePlayerCannotAnswerCountsAsAStall()
    {
        using var match = PointerMatch.WithRandomDecks(new PointerPlayer { Ignores = DialogFlag.HeroDialog }, number: 0);
        match.PlayToEnd();
        match.Errors.ShouldHaveSingleItem().ShouldContain("HeroDialog");
    }

    [Fact]
    public void OverASlowConnectionADropShowsAtOnceButTheCardStaysUntilTheServerAnswers()
    {
        using var match = new SlowMatch();
        var handCount = 0;
        match.StepUntil(() =>
        {
            handCount = UIManager.GetNumCardsInHand(0);
            return UIManager.GetDragCard() is { IsCarried: true };
        });
        match.StepUntil(() => !match.Client.World.Get<Input>().IsPointerHeld);
        match.Look(static () => UIManager.GetDragCard()!.IsWaiting).ShouldBeTrue("in the frame of the release");

        match.Network.Step(frames: 3, seconds: 0.1);
        match.Look(static () => (UIManager.GetNumCardsInHand(0), UIManager.GetDragCard()!.IsWaiting)).ShouldBe((handCount, true));
        match.StepUntil(static () => !UIManager.GetDragCard()!.IsShown);
    }

    [Fact]
    public void OnAServerThePlayerMissesAQuestionRejoinsAndForfeits()
    {
        const DialogFlag questions = DialogFlag.ComboDialog | DialogFlag.MoveCardsDialog | DialogFlag.PickBuffsDialog;
        using var match = new SlowMatch();
        match.Player.Ignores = questions;
        match.StepUntil(static () => UIManager.GetDialogManager()?.IsDialogOpen(questions) == true);
        match.StepUntil(static () => !UIManager.GetDialogManager()!.IsDialogOpen(questions));
        match.Player.Ignores = DialogFlag.None;
        match.StepUntil(static () => UIManager.GetCardDroppedOnBuffLaneCallback() is not null);

        match.LoseConnectionAndRejoin();
        match.StepUntil(UIManager.IsWaitingForState);
        match.StepUntil(static () => !UIManager.IsWaitingForState());
        match.StepUntil(static () => UIManager.GetDragCard()!.IsWaiting);

        match.Player.IsEnabled = false;
        match.StepUntil(static () => UIManager.GetDialogManager()!.GetOpenDialogs() == DialogFlag.None);
        match.Click("give-up");
        match.Click("FORFEIT");
        match.StepUntil(() => match.Table.Board.GameEnded);
        match.Table.Board.Controllers[0].Forfeited.ShouldBeTrue();
        match.Table.Board.Results!.First().PlayerID.ShouldBe(1);
        match.Errors.ShouldBeEmpty();
    }

    /// <summary>A match against the AI on a server, over a line that delays each packet by 200 ms.</summary>
    private sealed class SlowMatch : IDisposable
    {
        public SlowMatch()
        {
            Join();
            using var server = Network.World.Enter();
            var random = new RandomEntry(3);
            Table = new MatchTable(Network.Server, random);
            IDeck[] decks = [RandomMatch.FindDeck(CardsAsset.Instance, random), RandomMatch.FindDeck(CardsAsset.Instance, random)];
            Table.Start([Client.OnServer.networkEntity!], decks, MatchmakingType.Ranked);
        }

        public TestNetwork Network { get; } = new(() => [], () => []);

        public MatchTable Table { get; }

        public TestClient Client { get; private set; } = null!;

        public PointerPlayer Player { get; private set; } = null!;

        public List<string> Errors { get; } = [];

        public T Look<T>(Func<T> look)
        {
            using var client = Client.World.Enter();
            return look();
        }

        public void StepUntil(Func<bool> condition)
        {
            for (var frame = 0; !Look(condition); frame++)
            {
                frame.ShouldBeLessThan(20_000, $"The match has ended: {Table.Board.GameEnded}");
                Network.Step(frames: 1, PointerMatch.StepSeconds);
            }
        }

        public void Click(string name)
        {
            Vector2? pixel = null;
            StepUntil(() => Client.World.FindNamed(name) is { } it && (pixel = new ScriptedMouse(Client.World).FindPixel(it)) is not null);
            Client.World.Get<Input>().PressPointer(pixel!.Value);
            Client.World.Get<Input>().ReleasePointer(pixel.Value);
            Network.Step(frames: 4, PointerMatch.StepSeconds);
        }

        public void LoseConnectionAndRejoin()
        {
            var hasLeft = false;
            Table.HasLeft += _ => hasLeft = true;
            Player.IsEnabled = false;
            using (Client.World.Enter())
                Client.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
            StepUntil(() => hasLeft);

            Join();
            using var server = Network.World.Enter();
            Table.Rejoin(Client.OnServer.networkEntity!, seat: 0);
        }

        public void Dispose()
        {
            Table.Board.ShutDown();
            Network.Dispose();
        }

        private void Join()
        {
            Network.Wire.Delay = 0.2;
            Client = Network.Join();
            PointerMatch.PrepareScreen(Client.World, Errors);
            using var client = Client.World.Enter();
            BoardScene.Register();
            Client.Client.PlayerNetworkEntity!.AddNetworkBehaviour<BoardClient>();
            Player = Client.World.Add(new SceneObject("Player")).Add(new PointerPlayer());
        }
    }
}
