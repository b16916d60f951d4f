namespace Tarvel.Infrastructure;

/// <summary>Gives the server components of a player their profile id and session. Get it with an <c>[AutoWired]</c> field.</summary>
public sealed class SessionComponent : ProfileIdComponent
{
    private static readonly Logger logger = Logging.GetLogger(typeof(SessionComponent));

    private readonly List<AsyncActionSimple> canEndSessionHandlers = [];

    public SessionData SessionData { get; set; } = new();

    public double Longitude
    {
        get => SessionData.longitude;
        set => SessionData.longitude = value;
    }

    public double Latitude
    {
        get => SessionData.latitude;
        set => SessionData.latitude = value;
    }

    /// <summary>
    /// Requests a save of the whole profile, which starts within about half a second. Call it after any change that the player
    /// would miss after a crash. It is cheap, and may be called in the middle of a change: the state is exported later.
    /// </summary>
    public void RequestSave() => SessionTable.Instance.RequestSave(profileId);

    /// <summary>Adds work that must finish before the final save. It starts at logout, just before the entity is destroyed.</summary>
    public void RegisterCanEndSessionHandler(AsyncActionSimple whenCanEnd) => canEndSessionHandlers.Add(whenCanEnd);

    /// <summary>Starts all registered handlers and calls back when they have finished. One that throws counts as finished.</summary>
    public void WhenCanEnd(Action callback) => Async.Instance.Each(canEndSessionHandlers.ToArray(), StartHandler, callback);

    private static void StartHandler(AsyncActionSimple handler, Action done)
    {
        try
        {
            handler(done);
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            done();
        }
    }
}
