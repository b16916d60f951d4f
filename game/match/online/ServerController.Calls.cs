/// <content>
/// How the seat waits for its client. A question is timed by whoever asked it. A notice, which the client only shows, is
/// timed here: in a match with a time limit, a stuck or silent client costs the others one minute, and is then not waited
/// for until it has caught up. A client that answers each notice just in time costs them one minute in a turn.
/// </content>
public sealed partial class ServerController
{
    private const double ReplyTimeoutSeconds = 60;

    /// <summary>The notices that the client has not yet acknowledged, oldest first.</summary>
    private readonly List<Notice> notices = [];

    /// <summary>For how long the client has had unanswered notices in this turn.</summary>
    private double waitedInTurnSeconds;

    private double lastUpdateTime;
    private bool isMatchConceded;

    /// <summary>False in tutorials and private matches, where a player may read for as long as they like.</summary>
    private bool HasTimeLimit => GameConfig?.MatchType != MatchmakingType.None || isMatchConceded;

    private bool IsOutOfTime => waitedInTurnSeconds >= ReplyTimeoutSeconds;

    private bool IsBehind => notices.Exists(static notice => notice.IsOverdue);

    public void CancelMessage(object? handle)
    {
        if (handle is Notice notice)
            notice.Withdraw();
        else
            (handle as IRPCReply)?.Cancel();
        NetworkRPC(nameof(IBoardCalls.Cancel));
    }

    /// <summary>
    /// Times the notices from now on in any kind of match, so that a silent client cannot keep a conceded one from ending.
    /// </summary>
    public void HandleMatchConceded() => isMatchConceded = true;

    protected override void OnUpdate()
    {
        var frameSeconds = Clock.RealTime - lastUpdateTime;
        lastUpdateTime = Clock.RealTime;
        if (notices.Count == 0 || !HasTimeLimit || IsBehind)
            return;
        var oldestSeconds = Clock.RealTime - notices[0].Sent;
        waitedInTurnSeconds += Math.Min(frameSeconds, oldestSeconds);
        if (!IsOutOfTime && oldestSeconds < ReplyTimeoutSeconds)
            return;
        Logger.LogWarning($"The client of seat {ID} ({Name}) has not answered {notices[0].Call}: the match goes on without it");
        GiveUpWaiting();
    }

    protected override void OnDisabled() => GiveUpWaiting();

    private static RPCReply<T> Ask<T>(RPCReply<T> question, Action<T> reply)
    {
        question.HandleReply(reply);
        return question;
    }

    private Notice Show(RPCReply<bool> call, Action done)
    {
        var notice = new Notice(call.RPCName, Clock.RealTime, done);
        var isBehind = IsBehind || IsOutOfTime;
        notices.Add(notice);
        call.HandleReply(_ => HasShown(notice));
        if (isBehind)
            notice.GiveUp();
        return notice;
    }

    /// <summary>A reply also acknowledges earlier notices of its kind, in case one was lost.</summary>
    private void HasShown(Notice shown)
    {
        for (var i = notices.IndexOf(shown); i >= 0; i--)
        {
            if (notices[i].Call != shown.Call)
                continue;
            var settled = notices[i];
            notices.RemoveAt(i);
            settled.Finish();
        }
    }

    private void GiveUpWaiting()
    {
        foreach (var notice in notices.ToArray())
            notice.GiveUp();
    }

    private sealed class Notice(string call, double sent, Action done)
    {
        private bool isAwaited = true;

        public string Call => call;

        public double Sent => sent;

        /// <summary>The match went on without the client's answer.</summary>
        public bool IsOverdue { get; private set; }

        /// <summary>The caller no longer waits. That is not the client's fault, so later notices are still waited for.</summary>
        public void Withdraw() => isAwaited = false;

        public void Finish()
        {
            if (!isAwaited)
                return;
            isAwaited = false;
            done();
        }

        public void GiveUp()
        {
            Finish();
            IsOverdue = true;
        }
    }
}
