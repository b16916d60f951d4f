/// <summary>Makes up standings on the ladder. Call it inside a world.</summary>
public static class RankedStandings
{
    /// <param name="series">The games of the running series, oldest first: 'W' for a win, 'L' for a loss.</param>
    public static RankedMatchmakingData Create(RankedState state, int points, string series = "")
    {
        var writer = new SimpleJsonWriter();
        writer.AddObject(fields =>
        {
            fields.AddProperty("state", state);
            fields.AddProperty("rankedPoints", points);
            fields.AddProperty("bestRankedPointsThisSeason", points);
            fields.AddProperty("rankedGameCount", series.Length);
            fields.AddProperty("lockedStateStartGameNumber", 0);
            fields.AddProperty("winHistory", series.Reverse().Select(static result => result == 'W').ToList());
            fields.AddProperty("activeSeasonNumber", RankedSeasons.Instance.GetCurrentSeason().SeasonNumber);
            fields.AddProperty("seasonRankedPointsHistory", new List<SeasonRankedPointsHistoryEntry>());
        });
        var data = new RankedMatchmakingData();
        data.ReadJson(new SimpleJsonReader(writer.ToJson()));
        return data;
    }

    /// <summary>Returns the result of a ranked match that led from one standing to another.</summary>
    public static MatchEndDigest CreateDigest(bool hasWon, RankedMatchmakingData before, RankedMatchmakingData after)
    {
        var digest = SampleResults.Victory();
        digest.matchmakingType = MatchmakingType.Ranked;
        digest.wasWinner = digest.awardedVictoryGold = hasWon;
        digest.rankedDataBeforeMatch = before;
        digest.rankedDataAfterMatch = after;
        return digest;
    }
}
