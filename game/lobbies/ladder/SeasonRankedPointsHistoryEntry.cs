/// <summary>A player's standing when a season ended. What follows the points is needed only to take that end back.</summary>
public sealed record SeasonRankedPointsHistoryEntry : JsonSerialisable
{
    public int SeasonNumber { get; set; }

    public int RankedPoints { get; set; }

    /// <summary>Null in an entry of an older save, which has no more than the points.</summary>
    public RankedState? State { get; set; }

    public int BestRankedPoints { get; set; }

    public int GamesCompletedSinceLock { get; set; }

    public List<bool> WinHistory { get; init; } = [];

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("seasonNumber", SeasonNumber);
        writer.AddProperty("rankedPoints", RankedPoints);
        if (State is not { } state)
            return;
        writer.AddProperty("state", state);
        writer.AddProperty("bestRankedPoints", BestRankedPoints);
        writer.AddProperty("gamesCompletedSinceLock", GamesCompletedSinceLock);
        writer.AddProperty("winHistory", WinHistory);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        SeasonNumber = reader.GetProperty<int>("seasonNumber");
        RankedPoints = reader.GetProperty<int>("rankedPoints");
        if (!reader.HasProperty("state"))
            return;
        State = reader.GetProperty<RankedState>("state");
        BestRankedPoints = reader.GetProperty<int>("bestRankedPoints");
        GamesCompletedSinceLock = reader.GetProperty<int>("gamesCompletedSinceLock");
        reader.GetPropertyAsCollection("winHistory", WinHistory);
    }
}
