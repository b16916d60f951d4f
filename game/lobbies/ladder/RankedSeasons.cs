/// <summary>All seasons of the ladder, from RankedSeasons.json.</summary>
public sealed class RankedSeasons : Asset
{
    private static readonly Logger logger = Logging.GetLogger(typeof(RankedSeasons));

    public static RankedSeasons Instance => World.Current.Resources.Get<RankedSeasons>()!;

    /// <summary>In ascending order, without gaps.</summary>
    public RankedSeason[] seasons { get; init; } = [];

    /// <summary>Returns the current season of a server. A client passes the server's date and time to the other overload.</summary>
    public RankedSeason GetCurrentSeason() => GetCurrentSeason(World.Current.Clock.UtcNow.UtcDateTime);

    /// <summary>Returns the first season that has not ended. If all have, the last one goes on, so that players can still log in.</summary>
    public RankedSeason GetCurrentSeason(DateTime utcNow)
    {
        if (Array.Find(seasons, season => !season.HasEnded(utcNow)) is { } currentSeason)
            return currentSeason;

        var notice = World.Current.Get<ExpiryNotice>();
        if (!notice.IsLogged)
            logger.LogError($"Couldn't find a valid current season! Season {seasons[^1].SeasonNumber} goes on until more are authored.");
        notice.IsLogged = true;
        return seasons[^1];
    }

    /// <summary>Throws unless the seasons follow each other.</summary>
    public void Validate()
    {
        foreach (var (previous, season) in seasons.Zip(seasons.Skip(1)))
        {
            if (season.SeasonNumber != previous.SeasonNumber + 1)
                throw new InvalidOperationException($"Season {season.SeasonNumber} isn't consecutive with previous season");
            if (season.SeasonEndUtcMillis <= previous.SeasonEndUtcMillis)
                throw new InvalidOperationException($"Season {season.SeasonNumber} is before previous season");
        }
    }

    protected override void OnLoaded() => Validate();

    /// <summary>Belongs to the world, because worlds share the asset.</summary>
    private sealed class ExpiryNotice
    {
        public bool IsLogged { get; set; }
    }
}
