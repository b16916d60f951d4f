namespace Tarvel.Infrastructure;

/// <summary>A player's own best scores in one activity. Only the activity and the scores are sent.</summary>
public class PersonalLeaderboardClient : NetworkSerialisable
{
    public string activity = "";
    public int globalRank;
    public int totalGlobalScores;
    public int regionalRank;
    public int totalRegionalScores;

    /// <summary>Best first.</summary>
    public List<LeaderboardEntry> scores = [];

    /// <summary>Returns null if there is no score.</summary>
    public LeaderboardEntry? GetTopScore() => scores.FirstOrDefault();

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(activity);
        writer.Write(scores, NetworkTypeNameHandling.Auto);
    }

    public void Deserialise(NetworkReader reader)
    {
        activity = reader.ReadString() ?? "";
        scores = reader.ReadList<LeaderboardEntry>();
    }
}
