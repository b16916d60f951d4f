/// <summary>
/// Event subscriptions and pending calls that end together. Take one from <c>this.WhileActive</c> or <c>this.WhileAlive</c>,
/// and a component needs no code to unsubscribe.
/// </summary>
public sealed class Subscriptions
{
    /// <summary>How long a call under the loading cover waits for its reply.</summary>
    public const float ReplyTimeoutSeconds = 60;

    private static readonly Logger logger = Logging.GetLogger(typeof(Subscriptions));

    private readonly List<Action> endings = [];

    /// <summary>Subscribes now, and unsubscribes at the end.</summary>
    public void Subscribe(Action subscribe, Action unsubscribe)
    {
        OnEnd(unsubscribe);
        subscribe();
    }

    public void OnEnd(Action action) => endings.Add(action);

    /// <summary>Ends everything, newest first. The object can then be used again.</summary>
    public void End()
    {
        var actions = endings.ToArray();
        endings.Clear();
        for (var i = actions.Length - 1; i >= 0; i--)
            logger.Raise(actions[i]);
    }

    public void OnLoggedOut(Action<OnlineUserClient> handler)
    {
        if (PostponeUntilClientExists(() => OnLoggedOut(handler)))
            return;
        var client = Client.Instance;
        Subscribe(() => client.OnLoggedOut += handler, () => client.OnLoggedOut -= handler);
    }

    public void OnScreenChanged(Action<ClientUIScreen?> handler)
    {
        var ui = ClientUI.Instance;
        Subscribe(() => ui.OnScreenChanged += handler, () => ui.OnScreenChanged -= handler);
    }

    /// <summary>Binds to a client half now, if the player is online, and again after every login.</summary>
    /// <param name="bind">Gets the half, and subscriptions that end with that login at the latest.</param>
    public void FollowPlayer<T>(Action<T, Subscriptions> bind)
        where T : class
    {
        if (PostponeUntilClientExists(() => FollowPlayer(bind)))
            return;
        var client = Client.Instance;
        var untilLogout = new Subscriptions();
        OnEnd(untilLogout.End);
        OnLoggedOut(_ => untilLogout.End());
        Subscribe(() => client.OnLoggedInAndImmediately += Bind, () => client.OnLoggedInAndImmediately -= Bind);

        void Bind(OnlineUserClient user) => bind(user.Object.Get<T>()!, untilLogout);
    }

    /// <summary>Makes a call that ends silently with a logout, and is not made while offline. See the other overload.</summary>
    /// <param name="refusal">What <paramref name="onReply"/> gets if no reply arrives in time.</param>
    public void CallUnderCover<T>(Action<Action<T>> call, Action<T> onReply, T refusal) =>
        CallUnderCover(
            (reply, _) => call(reply),
            onReply,
            onFailed: () =>
            {
                if (LocalPlayer.IsOnline)
                    onReply(refusal);
            }
        );

    /// <summary>
    /// Makes a remote call under the translucent loading cover. The cover is released by the reply, a failure, a logout, the end
    /// of these subscriptions, or after <see cref="ReplyTimeoutSeconds"/>, whichever comes first. Later answers are dropped.
    /// </summary>
    /// <param name="call">Starts the call with the callbacks for its reply and its failure. It is not run while offline.</param>
    /// <param name="onFailed">
    /// Called for a failure, a logout, a reply that does not arrive in time, and while offline; not when the subscriptions end.
    /// </param>
    public void CallUnderCover<T>(Action<Action<T>, Action> call, Action<T> onReply, Action? onFailed)
    {
        if (!LocalPlayer.IsOnline)
        {
            onFailed?.Invoke();
            return;
        }

        var cover = ClientUI.Instance.TranslucentLoadingScreen;
        var tag = cover.Show();
        var isPending = true;
        var pending = new Subscriptions();
        Action end = pending.End;
        OnEnd(end);
        pending.OnEnd(() =>
        {
            isPending = false;
            endings.Remove(end);
            cover.Hide(tag);
        });
        pending.OnLoggedOut(_ => Finish(onFailed));

        // The server sends no reply if its handler throws.
        Async.Instance.DelayReal(ReplyTimeoutSeconds, () => Finish(onFailed), cancelCheckAction: () => !isPending);

        try
        {
            call(reply => Finish(() => onReply(reply)), () => Finish(onFailed));
        }
        catch
        {
            pending.End();
            throw;
        }

        void Finish(Action? then)
        {
            if (!isPending)
                return;
            pending.End();
            then?.Invoke();
        }
    }

    /// <summary>A process without a server builds its front end before its <see cref="Client"/>. Returns false if that exists.</summary>
    private bool PostponeUntilClientExists(Action subscribe)
    {
        if (Client.IsInstantiated)
            return false;
        var hasEnded = false;
        OnEnd(() => hasEnded = true);
        Async.Instance.Wait(
            () => hasEnded || Client.IsInstantiated,
            () =>
            {
                if (!hasEnded)
                    subscribe();
            }
        );
        return true;
    }
}
