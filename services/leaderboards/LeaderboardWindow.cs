namespace Tarvel.Infrastructure;

/// <summary>Consecutive entries of a leaderboard, best first.</summary>
public sealed class LeaderboardWindow : NetworkSerialisable
{
    public List<LeaderboardEntryWithName> leaderboardEntries = [];

    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public LeaderboardWindow() { }

    /// <summary>Creates a window without entries.</summary>
    public LeaderboardWindow(bool succeeded) => Succeeded = succeeded;

    public LeaderboardWindow(int rankOffset, IEnumerable<LeaderboardEntryWithName> entries)
    {
        Succeeded = true;
        RankOffset = rankOffset;
        leaderboardEntries = [.. entries];
    }

    public bool Succeeded { get; set; }

    /// <summary>The rank of the first entry, counted from 0.</summary>
    public int RankOffset { get; set; }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Succeeded);
        writer.Write(RankOffset);
        writer.Write(leaderboardEntries, NetworkTypeNameHandling.Auto);
    }

    public void Deserialise(NetworkReader reader)
    {
        Succeeded = reader.ReadBoolean();
        RankOffset = reader.ReadInt32();
        leaderboardEntries = reader.ReadList<LeaderboardEntryWithName>();
    }
}
