namespace Tarvel.Infrastructure;

/// <summary>A score with its ranks, which count from 0, and the sizes of its boards.</summary>
public sealed class LeaderboardEntryWithRank(
    LeaderboardEntry entry,
    int globalRank,
    int totalGlobalScores,
    int regionalRank,
    int totalRegionalScores
) : NetworkSerialisable
{
    public LeaderboardEntryWithRank()
        : this(new LeaderboardEntry(), globalRank: 0, totalGlobalScores: 0, regionalRank: 0, totalRegionalScores: 0) { }

    public LeaderboardEntry LeaderboardEntry { get; set; } = entry;

    public int GlobalRank { get; set; } = globalRank;

    public int TotalGlobalScores { get; set; } = totalGlobalScores;

    public int RegionalRank { get; set; } = regionalRank;

    public int TotalRegionalScores { get; set; } = totalRegionalScores;

    public void Serialise(NetworkWriter writer)
    {
        LeaderboardEntry.Serialise(writer);
        writer.Write(GlobalRank);
        writer.Write(TotalGlobalScores);
        writer.Write(RegionalRank);
        writer.Write(TotalRegionalScores);
    }

    public void Deserialise(NetworkReader reader)
    {
        LeaderboardEntry = LeaderboardEntry.Read(reader);
        GlobalRank = reader.ReadInt32();
        TotalGlobalScores = reader.ReadInt32();
        RegionalRank = reader.ReadInt32();
        TotalRegionalScores = reader.ReadInt32();
    }
}
