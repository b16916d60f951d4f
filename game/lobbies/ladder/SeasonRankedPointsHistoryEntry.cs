/// <summary>The points that a player held when a season ended.</summary>
public sealed record SeasonRankedPointsHistoryEntry : JsonSerialisable
{
    public int SeasonNumber { get; set; }

    public int RankedPoints { get; set; }

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("seasonNumber", SeasonNumber);
        writer.AddProperty("rankedPoints", RankedPoints);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        SeasonNumber = reader.GetProperty<int>("seasonNumber");
        RankedPoints = reader.GetProperty<int>("rankedPoints");
    }
}
