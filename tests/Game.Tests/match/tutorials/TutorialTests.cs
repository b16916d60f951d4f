using Move = (Player.ActionType Action, int Card);

/// <summary>A player who first tries a wrong card and a wrong action at every step, and then does as told.</summary>
public class TutorialTests
{
    private const int EndTurn = 0;
    private const int WinHint = 151010;

    /// <summary>
    /// The cards to play, and all that the player then sees. "!" is a response, "?" a request for an action, "-" hiding
    /// the dialog, and "~" a request that came a second later.
    /// </summary>
    private static readonly (int[] Moves, string Seen)[] Tutorials =
    [
        (
            [1, EndTurn, 2, 3, EndTurn],
            "111010 111020 111030 111040 111050 ? !111060 111050 ? !111070 111050 ? - "
                + "112010 112020 112030 ~ !112040 112030 ~ !112040 112030 ~ - "
                + "121010 ? !121020 121010 ? !121030 121010 ? - "
                + "122010 ? !122020 122010 ? !122030 122010 ? - 123010 123020 - "
                + "131010 131020 ~ 131020 ~ 131020 ~ - "
                + "141010 141020 - free ?"
        ),
        (
            [1, 2, 3, 4],
            "211010 211020 ? !211030 211020 ? !211040 211020 ? - "
                + "213010 213030 ? !213040 213030 ? !213050 213030 ? - "
                + "221010 221020 221030 ? !221040 221030 ? !221040 221030 ? - "
                + "222010 ? !222020 222010 ? !222030 222010 ? - free"
        ),
        (
            [1, 4, EndTurn, 5],
            "311010 311020 311030 311040 311050 ? !311060 311050 ? !311070 311050 ? - 312010 "
                + "321010 321020 ? !321030 321020 ? !321030 321020 ? - "
                + "322010 ~ ? ? - "
                + "331010 ? !331020 331010 ? !331020 331010 ? - "
                + "332010 ? - free"
        ),
    ];

    [Theory]
    [InlineData(TutorialMatch.Match1)]
    [InlineData(TutorialMatch.Match2)]
    [InlineData(TutorialMatch.Match3)]
    public void EachTutorialIsWonOnTheDevice(TutorialMatch number)
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var pupil = new LearnerBoard(number);
        var host = new BoardCouch { mode = BoardCouch.Mode.Tutorial, tutorialID = (int)number };
        world.Add(new SceneObject("Board") { Components = [pupil] });
        world.Add(new SceneObject("Match") { Components = [host] });
        for (var frame = 0; frame < 50_000 && !host.Board.GameEnded; frame++)
            world.Step(0.25);
        Check(number, pupil, host.Board);
    }

    [Theory]
    [InlineData(TutorialMatch.Match1)]
    [InlineData(TutorialMatch.Match2)]
    [InlineData(TutorialMatch.Match3)]
    public void EachTutorialIsWonOnAServerByASlowReader(TutorialMatch number)
    {
        var pupil = new LearnerBoard(number) { ReadingSeconds = 90 };
        using var match = new OnlineMatch(MatchmakingType.None, people: 1) { Tutorial = number, MakeBoard = _ => pupil }.Start();
        match.StepToEnd();
        match.Network.Step(5);
        Check(number, pupil, match.Board);
        match.Network.Errors.ShouldBeEmpty();
        match.Players[0].Client.PlayerNetworkEntity!.Object.Get<TutorialPlayerBase>().ShouldBeNull();
    }

    private static void Check(TutorialMatch number, LearnerBoard pupil, Board board)
    {
        var seen = string.Join(' ', pupil.Seen);
        var expected = Tutorials[(int)number - 1].Seen;
        seen.ShouldStartWith(expected);
        var freePlay = number == TutorialMatch.Match3 ? @"^( \?)+$" : $@"^( {WinHint} \? -)+$";
        seen[expected.Length..].ShouldMatch(freePlay);
        pupil.Problems.ShouldBeEmpty();
        board.GameEnded.ShouldBeTrue();
        board.players[0].state.GameStatus.ShouldBe(PlayerGameStatus.Winner);
    }

    private sealed class LearnerBoard(TutorialMatch number) : RecordingBoard
    {
        private readonly Queue<Move> moves = new(Tutorials[(int)number - 1].Moves.SelectMany(WrongOnesFirst));
        private double? instructedAt;
        private bool isReading;
        private bool isFree;

        public float ReadingSeconds { get; init; } = 1;

        public List<string> Seen { get; } = [];

        public List<string> Problems { get; } = [];

        public override void ShowTutorialDialog1(int step, int assetID, string header, string body, string? footer, Action? reply)
        {
            if (assetID != TutorialStep.NoCard && CardsAsset.FindCard(assetID) is null)
                Problems.Add($"step {step} shows a card that does not exist");
            Read($"{step}", reply);
        }

        public override void ShowTutorialDialog2(int step, int assetID, string header, string body, string? footer, Action? reply) =>
            ShowTutorialDialog1(step, assetID, header, body, footer, reply);

        public override void ShowTutorialDialog3(
            int step,
            string header,
            string body,
            string? footer,
            TutorialLocation location,
            Action? reply
        )
        {
            instructedAt = Clock.RealTime;
            Read($"{step}", reply);
        }

        public override void ShowTutorialDialog4(int step, string header, string body, string? footer, Action? reply) =>
            Read($"!{step}", reply);

        public override void HideTutorialDialog() => See("-");

        public override void SwitchPlayer(int playerID, Action reply)
        {
            if (isReading)
                Problems.Add($"the match went on behind step {Seen[^1]}");
            if (!IsTutorial && IsActionPhase)
                Problems.Add("the hand still shows what is playable after the turn");
            base.SwitchPlayer(playerID, reply);
        }

        public override void RequestAction(int timeout, Action<Player.ActionType, int> response)
        {
            if (timeout != -1)
                Problems.Add($"a time limit of {timeout} s");
            See(Clock.RealTime - instructedAt >= 1 ? "~" : "?");
            instructedAt = null;
            var (action, card) = moves.TryDequeue(out var move) ? move : FirstPlayable(this)!.Value;
            response(action, card);
        }

        private static Move[] WrongOnesFirst(int card) =>
            card == EndTurn
                ? [(Player.ActionType.Play, 9), (Player.ActionType.UseAbility1, 0), (Player.ActionType.Draw, 7)]
                : [(Player.ActionType.Play, card + 1), (Player.ActionType.Draw, card), (Player.ActionType.Play, card)];

        private void See(string what)
        {
            if (!IsTutorial && !isFree)
                Seen.Add("free");
            isFree = !IsTutorial;
            if (isReading)
                Problems.Add($"{what} came while step {Seen[^1]} was open");
            Seen.Add(what);
        }

        private void Read(string step, Action? onClosed)
        {
            See(step);
            if (onClosed is not null)
                Run(CloseLater());

            IEnumerator<Wait?> CloseLater()
            {
                isReading = true;
                yield return Wait.Seconds(ReadingSeconds);
                onClosed(); // Like the real dialogs, it calls its handler before it is closed.
                isReading = false;
            }
        }
    }
}
