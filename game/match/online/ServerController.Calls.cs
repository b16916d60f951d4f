/// <summary>
/// How the seat speaks to its client. Questions wait for whoever asked them to lose patience. What is only shown does not:
/// a client that is gone, stuck or silent on purpose may cost the others one minute, and then nothing more.
/// </summary>
public sealed partial class ServerController
{
    private const double Patience = 60;

    private readonly List<Notice> unanswered = [];
    private double lastSign;
    private bool isSilent;

    public void CancelMessage(object? handle)
    {
        if (handle is Notice notice) unanswered.Remove(notice);
        else (handle as IRPCReply)?.Cancel();
        NetworkRPC(nameof(IBoardCalls.Cancel));
    }

    protected override void OnUpdate()
    {
        if (unanswered.Count == 0 || Clock.RealTime < lastSign + Patience) return;
        Logger.LogWarning($"The client of seat {ID} ({Name}) shows nothing any more: the match waits for it no longer");
        isSilent = true;
        GiveUpWaiting();
    }

    protected override void OnDisabled() => GiveUpWaiting();

    private RPCReply<T> Ask<T>(string call, Action<T> reply, params object?[] arguments)
    {
        var pending = NetworkRPCWithReply<T>(call, arguments);
        pending.HandleReply(answer =>
        {
            (lastSign, isSilent) = (Clock.RealTime, false);
            reply(answer);
        });
        return pending;
    }

    private Notice Show(string call, Action done, params object?[] arguments)
    {
        if (unanswered.Count == 0) lastSign = Clock.RealTime;
        var notice = new Notice(done);
        unanswered.Add(notice);
        Ask<bool>(call, _ => Finish(notice), arguments);
        if (isSilent) Finish(notice);
        return notice;
    }

    private object? Mention(string call, Action done)
    {
        NetworkRPC(call);
        done();
        return null;
    }

    private void Finish(Notice notice)
    {
        if (unanswered.Remove(notice)) notice.Done();
    }

    private void GiveUpWaiting()
    {
        foreach (var notice in unanswered.ToArray()) Finish(notice);
    }

    private sealed class Notice(Action done)
    {
        public Action Done => done;
    }
}
