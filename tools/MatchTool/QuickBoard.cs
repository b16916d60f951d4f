/// <summary>A board view without delays, which prints a line when its player is asked to act.</summary>
internal sealed class QuickBoard(Func<float> thinkingSeconds) : RecordingBoard
{
    private static readonly EventTimeConfig NoTime = new()
    {
        minShowCardTime = 0,
        maxShowCardTime = 0,
        playCardDelay = 0,
        removeCardTime = 0,
        buffFrameTime = 0,
        buffRotateTime = 0,
        buffRestartDelay = 0,
        postBuffRotateDelay = 0,
        buffAddTime = 0,
        initialDamageTime = 0,
        healthUpdateWaitTime = 0,
        projectileTime = 0,
        deathTime = 0,
    };

    public override void BeginGame(int playerID, GameConfig gameConfig, bool isCouchPlay, bool warmStart)
    {
        base.BeginGame(playerID, gameConfig, isCouchPlay, warmStart);
        Console.WriteLine("board is up");
    }

    public override void Show(IReadOnlyList<PlayerStateProvider> state, bool animateDeal, Action reply) =>
        base.Show(
            state,
            animateDeal,
            () =>
            {
                EventPlayer.Initialise(NoTime);
                reply();
            }
        );

    public override void SetState(int playerID, PlayerStateProvider state)
    {
        base.SetState(playerID, state);
        EventPlayer.Initialise(NoTime);
    }

    public override void RequestAction(int timeout, Action<Player.ActionType, int> response)
    {
        Console.WriteLine("asked");
        Run(Think());

        IEnumerator<Wait?> Think()
        {
            var start = Clock.Time;
            while (Clock.Time - start < thinkingSeconds())
                yield return null;
            base.RequestAction(timeout, response);
        }
    }
}
