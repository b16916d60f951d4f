/// <summary>
/// How the seat speaks to its client. Questions wait for whoever asked them to lose patience. What is only shown does not:
/// a client that is gone, stuck or silent on purpose costs the others one minute. After that nobody waits for it until it
/// has caught up.
/// </summary>
public sealed partial class ServerController
{
    private const double ReplyTimeoutSeconds = 60;

    /// <summary>What the client was told and has not yet shown, the oldest first.</summary>
    private readonly List<Notice> notices = [];

    public void CancelMessage(object? handle)
    {
        if (handle is Notice notice)
            notice.IsGivenUp = true;
        else
            (handle as IRPCReply)?.Cancel();
        NetworkRPC(nameof(IBoardCalls.Cancel));
    }

    protected override void OnUpdate()
    {
        if (
            notices.Count == 0
            || Clock.RealTime < notices[0].Sent + ReplyTimeoutSeconds
            || notices.Exists(static notice => notice.IsGivenUp)
        )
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
        var isBehind = notices.Exists(static earlier => earlier.IsGivenUp);
        notices.Add(notice);
        call.HandleReply(_ => HasShown(notice));
        if (isBehind)
            notice.GiveUp();
        return notice;
    }

    /// <summary>An answer settles earlier calls of its kind as well: where one was lost, the client has come past it.</summary>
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
        public string Call => call;

        public double Sent => sent;

        /// <summary>Nobody waits for it any more.</summary>
        public bool IsGivenUp { get; set; }

        public void Finish()
        {
            if (!IsGivenUp)
                done();
        }

        public void GiveUp()
        {
            Finish();
            IsGivenUp = true;
        }
    }
}
