public class OnlineMatchTests
{
    [Fact]
    public void AnOnlineMatchEqualsTheSameMatchOnOneDevice()
    {
        using var online = new OnlineMatch().Start();
        online.StepToEnd();
        online.Network.Errors.ShouldBeEmpty();
        online.Lines.Count.ShouldBeGreaterThan(100);
        online.Lines.ShouldBe(PlayOnOneDevice());
    }

    [Fact]
    public void APlayerDisconnectedMidTurnIsReplacedAndGetsTheSeatBack()
    {
        using var match = new OnlineMatch { Act = static board => board.OwnerID == 1 ? null : RecordingBoard.FirstPlayable(board) }.Start();
        match.StepUntil(() => match.View(1).Named(nameof(UIBaseBoard.RequestAction)).Any());
        match.Board.Controllers[1].Stats.Damage = 7;
        match.Kill(1);
        match.StepUntil(() => match.Board.Controllers[1] is AIController { WasRealPlayer: true, Name: "Ada 1" });
        match.StepUntil(() => match.Board.players[1].state.TurnsPlayed == 2);
        match.Lines.ShouldNotContain(static line => line.Contains("Marrowby, Last Bell played "), "the AI only draws");

        match.Act = RecordingBoard.FirstPlayable;
        match.ComeBack(1);
        match.StepUntil(() => match.Board.Controllers[1] is ServerController);
        match.StepUntil(() => match.View(1).Sides.Count == 2);
        match.Board.Controllers[1].Stats.Damage.ShouldBeGreaterThanOrEqualTo(7);
        match.View(1).Sides[1].hand.Count.ShouldBe(match.Board.players[1].HandSize);
        match.StepToEnd();
        match.View(1).Named(nameof(UIBaseBoard.RequestAction)).ShouldNotBeEmpty("he plays on himself");
        match.Network.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void PlayersWhoRejoinInTheSameTurnAreAllBackInTheNext()
    {
        using var match = new OnlineMatch(MatchmakingType.None) { Act = static _ => null }.Start();
        match.StepUntil(() => match.View(0).Named(nameof(UIBaseBoard.RequestAction)).Any());
        match.Kill(0);
        match.Kill(1);
        match.StepUntil(() => match.Board.ActivePlayerIndex == 1);

        match.ComeBack(0);
        match.ComeBack(1);
        match.StepUntil(() => match.Board is { ActivePlayerIndex: 0, players: [{ state.CurrentPhase: Phase.Action }, _] });

        match.Board.Controllers.ShouldAllBe(static seat => seat is ServerController);
    }

    [Fact]
    public void RejoiningAndLeavingAgainDelaysNobody()
    {
        using var match = new OnlineMatch().Start();
        match.StepUntil(() => match.Board.players[1].state?.TurnsPlayed > 0);
        match.Kill(1);
        match.ComeBack(1);
        match.Network.Step(2);
        match.Kill(1);
        match.ComeBack(1);
        match.Kill(1);
        match.StepToEnd();
        match.Board.Controllers[1].ShouldBeOfType<AIController>();
        match.Board.Controllers[0].ShouldBeOfType<ServerController>("the other one has nothing to do with it");
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void ConnectedPlayersKeepTheirSeatsThroughRandomRejoins(int seed)
    {
        var random = new Random(seed);
        using var match = new OnlineMatch(randomSeed: seed).Start();
        match.StepUntil(() => match.Board.players[0].state is not null);
        bool[] isThere = [true, true];
        while (!match.Board.GameEnded)
        {
            for (var moves = random.Next(1, 4); moves > 0 && !match.Board.GameEnded; moves--)
            {
                var who = random.Next(2);
                if (isThere[who])
                    match.Kill(who);
                else
                    match.ComeBack(who);
                isThere[who] = !isThere[who];
                match.Network.Step(random.Next(10), 0.25);
            }
            var later = Turns() + 3;
            match.StepUntil(() => match.Board.GameEnded || Turns() >= later);
            if (!match.Board.GameEnded)
                match.Board.Controllers.Select(static seat => seat is ServerController).ShouldBe(isThere);
        }
        match.Network.Errors.ShouldBeEmpty();

        int Turns() => match.Board.players.Sum(static player => player.state.TurnsPlayed);
    }

    [Fact]
    public void AnInvalidSeatCannotBeRejoined()
    {
        using var match = new OnlineMatch().Start();
        match.StepUntil(() => match.View(0).Sides.Count == 2);
        using var _ = match.Network.World.Enter();
        match.Table.Rejoin(match.Players[0].OnServer.networkEntity!, -1);
        match.Network.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void LeavingThroughTheMenuLosesAtOnce()
    {
        using var match = new OnlineMatch { Act = static board => board.OwnerID == 0 ? null : (Player.ActionType.Draw, 0) }.Start();
        match.StepUntil(() => match.View(0).Named(nameof(UIBaseBoard.RequestAction)).Any());
        match.Players[1].Do<BoardClient>(_ => match.View(1).Quit!());
        var ended = 0;
        match.Players[0].Do<BoardClient>(_ => BoardClient.onGameEnded += () => ended++);
        match.StepToEnd();
        match.Board.Results!.First().PlayerID.ShouldBe(0);
        match.Board.players[0].state.TurnsPlayed.ShouldBe(0);
        match.StepUntil(() => ended == 1);
        match.Players[0].Client.PlayerNetworkEntity!.Object.GetInChildren<UIBaseBoard>().ShouldBeNull("its board is gone");
    }

    [Fact]
    public void AForfeitWhileRejoiningLosesTheMatch()
    {
        using var match = new OnlineMatch { Act = static _ => null }.Start();
        match.StepUntil(() => match.View(0).Named(nameof(UIBaseBoard.RequestAction)).Any());
        match.Kill(1);
        match.Network.Step(5);
        match.ComeBack(1);
        match.StepUntil(() => match.View(1)?.Quit is not null);
        match.Players[1].Do<BoardClient>(_ => match.View(1).Quit!());
        match.StepToEnd();
        match.Board.players[1].state.GameStatus.ShouldBe(PlayerGameStatus.Loser);
        match.Board.players[0].state.TurnsPlayed.ShouldBe(0);
    }

    [Fact]
    public void TheWinnerSeesTheEndAfterAForfeitDuringAnAnimation()
    {
        using var match = new OnlineMatch { MakeBoard = static _ => new RecordingBoard { Frames = 20 } }.Start();
        var winner = match.View(0);
        match.StepUntil(() => winner.Named(nameof(UIBaseBoard.HideCard)).Any());
        match.Players[1].Do<BoardClient>(_ => match.View(1).Quit!());
        match.StepUntil(() => winner == null);
        winner.Named(nameof(UIBaseBoard.DoDeath)).ShouldBe(["DoDeath 1"]);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)] // the scene is then on its way
    public void AClientThatLoadsTooLongIsToldAndMayRejoin(int framesBeforeStall)
    {
        using var match = new OnlineMatch { Act = static _ => (Player.ActionType.Draw, 0) };
        match.Players.AddRange([match.Join(0), match.Join(1)]);
        var slow = match.Players[1];
        var ended = 0;
        slow.Do<BoardClient>(_ => BoardClient.onGameEnded += () => ended++);
        match.SeatPlayers();
        match.Network.Step(framesBeforeStall);
        while (match.Board.Controllers[1] is ServerController { Ready: false })
        {
            match.Network.World.Step(0.25);
            match.Network.Wire.Step(0.25);
            match.Players[0].World.Step(0.25);
        }
        match.StepUntil(() => ended == 1);
        match.Board.Controllers[1].ShouldBeOfType<AIController>();
        match.Network.Step(10, 0.25);
        match.View(1).ShouldBeNull("a board that was still loading must not come up afterwards");

        using (slow.World.Enter())
            slow.Client.PlayerNetworkEntity!.AddNetworkBehaviour<BoardClient>();
        using (match.Network.World.Enter())
            match.Table.Rejoin(slow.OnServer.networkEntity!, 1);
        match.StepUntil(() => match.View(1)?.Named(nameof(UIBaseBoard.RequestAction)).Any() == true);
        match.Players[1].Do<BoardClient>(_ => match.View(1).Quit!());
        match.StepUntil(() => ended == 2);
        match.Network.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void TheSeedOfAServerSaysNothingAboutItsDecks()
    {
        Deal().ShouldNotBe(Deal());

        static int[] Deal()
        {
            using var match = new OnlineMatch(randomSeed: null) { Act = static _ => null };
            match.Board.Random = new RandomEntry(5);
            match.Start().StepUntil(() => match.View(0).Sides.Count == 2);
            return [.. match.Board.players.SelectMany(static player => player.state.m_Deck).Select(static card => card.ID)];
        }
    }

    [Fact]
    public void APlayerNeverLearnsAnotherPlayersHand()
    {
        using var match = new OnlineMatch().Start();
        var (hands, draws) = (0, 0);
        match.StepUntil(() =>
        {
            if (match.Board.GameEnded || match.View(0) is not { Sides.Count: 2 } view)
                return match.Board.GameEnded;
            hands += view.Sides[1].hand.Count;
            foreach (var card in view.Sides[1].hand.Concat(view.Sides[1].discard))
                (card.ID, card.AssetID).ShouldBe((0, 0));
            view.Sides[1].lastDiscards.ShouldAllBe(static card => card.AssetID != 0);
            return false;
        });
        hands.ShouldBeGreaterThan(0);
        foreach (var draw in match.View(0).Named(nameof(UIBaseBoard.DrawCard)))
        {
            var isHidden = draw.StartsWith("DrawCard 1 0 0 CannotPlay");
            isHidden.ShouldBe(draw.StartsWith("DrawCard 1") && draw.EndsWith("down"), draw);
            if (isHidden)
                draws++;
        }
        draws.ShouldBeGreaterThan(0);
    }

    /// <summary>
    /// The client stays connected but answers nothing. Its opponent must lose only a minute, not the match.
    /// </summary>
    [Fact]
    public void ASilentClientCostsOneMinute()
    {
        using var match = new OnlineMatch().Start();
        match.StepUntil(() => match.Board.players is [{ state.TurnsPlayed: > 0 }, _] && match.Board.ActivePlayerIndex == 0);
        var stuck = match.View(1);
        stuck.IsBusy = true;
        stuck.Frames = 1_000_000;
        match.Act = static board => board.OwnerID == 1 ? null : (Player.ActionType.Draw, 0);
        var since = match.Network.World.Clock.RealTime;
        match.StepUntil(() => match.Board.ActivePlayerIndex == 1 && match.Board.players[1].state.CurrentPhase == Phase.Action);
        (match.Network.World.Clock.RealTime - since).ShouldBeInRange(0, 90);
    }

    [Fact]
    public void ASlowClientIsWaitedForInEveryTurn()
    {
        using var match = new OnlineMatch { MakeBoard = static _ => new RecordingBoard { Frames = 6 } };
        var warnings = new List<string>();
        match.Network.World.Log.Written += (_, text, _) => warnings.AddRange(text.Contains("has not answered") ? [text] : []);

        match.Start().StepToEnd();

        warnings.ShouldBeEmpty();
    }

    [Fact]
    public void AClientThatAnswersEachNoticeLateCostsOneMinuteInATurn()
    {
        const int fiftySecondsInFrames = 200;
        using var match = new OnlineMatch { Act = static _ => (Player.ActionType.Draw, 0) }.Start();
        match.StepUntil(() => match.Board.players is [{ state.TurnsPlayed: > 0 }, _] && match.Board.ActivePlayerIndex == 1);
        match.StepUntil(() => match.Board.ActivePlayerIndex == 0);
        var since = match.Network.World.Clock.RealTime;

        while (match.Board.ActivePlayerIndex == 0)
        {
            StepWithoutSecondPlayer(match, fiftySecondsInFrames, () => match.Board.ActivePlayerIndex != 0);
            match.Network.Step(1, 0.25);
        }

        (match.Network.World.Clock.RealTime - since).ShouldBeInRange(50, 90);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APlayerCanConcedeAnUntimedMatchAgainstASilentClient(bool hasSilentClientLoaded)
    {
        using var match = new OnlineMatch(MatchmakingType.None) { Act = static _ => (Player.ActionType.Draw, 0) };
        match.Players.AddRange([match.Join(0), match.Join(1)]);
        match.SeatPlayers();
        if (hasSilentClientLoaded)
            match.StepUntil(() => match.Board.players is [{ state.TurnsPlayed: > 0 }, _]);
        StepWithoutSecondPlayer(match, frames: 400, static () => false);

        match.Players[0].Do<BoardClient>(_ => match.View(0).Quit!());
        StepWithoutSecondPlayer(match, frames: 400, () => match.Board.GameEnded);

        match.Board.Results.ShouldNotBeNull().First().PlayerID.ShouldBe(1);
    }

    /// <summary>Covers the questions that random matches seldom ask.</summary>
    [Fact]
    public void EnumerationsAndDialogsComeThroughUnharmed()
    {
        using var match = new OnlineMatch { Act = static _ => null, MakeBoard = static _ => new AnsweringBoard() }.Start();
        match.StepUntil(() => match.Board.players[0].state is { CurrentPhase: Phase.Action });
        var seat = (ServerController)match.Board.Controllers[1];
        var card = match.Board.players[1].state.hero;
        var events = new List<object>();
        using (match.Network.World.Enter())
        {
            seat.SelectElement(card, answer => events.Add(answer));
            seat.SelectFamily(card, answer => events.Add(answer));
            seat.SelectCategory(1, card, answer => events.Add(answer));
            seat.ShowDialog(card, "Ä", "ß", () => events.Add("seen"));
            seat.BeginThinking(() => events.Add("thinks"));
            events.ShouldBe(["thinks"], "nobody waits for that");
            var withdrawn = seat.SelectElement(card, _ => events.Add("too late"));
            seat.CancelMessage(withdrawn);
        }
        match.StepUntil(() => events.Count == 5);
        match.Network.Step(5);
        events.ShouldBe(["thinks", Element.Tech_Time, CardFamily.Undead, CardCategory.Item, "seen"]);
        match.View(1).Calls.ShouldContain($"ShowModalDialog {card.AssetID} Ä ß");
        match.View(1).Calls.ShouldContain(nameof(UIBaseBoard.CloseDialogs));
    }

    private sealed class AnsweringBoard : RecordingBoard
    {
        public override void SelectElement(int playerID, ICard card, Action<Element> response) => response(Element.Tech_Time);

        public override void SelectFamily(int playerID, ICard card, Action<CardFamily> response) => response(CardFamily.Undead);

        public override void SelectCategory(int playerID, ICard card, Action<CardCategory> response) => response(CardCategory.Item);

        public override void ShowModalDialog(ICard card, string title, string message, Action reply)
        {
            Calls.Add($"ShowModalDialog {card.AssetID} {title} {message}");
            reply();
        }
    }

    private static List<string> PlayOnOneDevice()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var lines = new List<string>();
        CardsAsset.Instance.TryGetValue("Mountain", out var mountain);
        CardsAsset.Instance.TryGetValue("Storm", out var storm);
        var host = new BoardCouch { mode = BoardCouch.Mode.TwoPlayer, Board = { decks = [mountain, storm], Random = new RandomEntry(5) } };
        host.Board.EventLog.Writer = (_, line) => lines.Add(line);
        world.Add(new SceneObject("Board") { Components = [new RecordingBoard()] });
        world.Add(new SceneObject("Match") { Components = [host] });
        for (var frame = 0; frame < 50_000 && !host.Board.GameEnded; frame++)
            world.Step(0.25);
        return lines;
    }

    /// <summary>Runs frames in which the second player's client answers nothing.</summary>
    private static void StepWithoutSecondPlayer(OnlineMatch match, int frames, Func<bool> stopEarly)
    {
        for (var frame = 0; frame < frames && !stopEarly(); frame++)
        {
            match.Network.World.Step(0.25);
            match.Network.Wire.Step(0.25);
            match.Players[0].World.Step(0.25);
        }
    }
}
