namespace Tarvel.Infrastructure;

/// <summary>A score with its player.</summary>
public sealed class LeaderboardEntryWithName(string? profileId, LeaderboardEntry entry, DisplayName? displayName = null)
    : NetworkSerialisable
{
    public LeaderboardEntryWithName()
        : this(profileId: null, new LeaderboardEntry()) { }

    public LeaderboardEntry LeaderboardEntry { get; set; } = entry;

    /// <summary>The entry id of the player's profile. It is never sent, so it is null on a client.</summary>
    public string? ProfileId { get; set; } = profileId;

    /// <summary>Null if the player has no name, or if it could not be looked up.</summary>
    public DisplayName? DisplayName { get; set; } = displayName;

    public void Serialise(NetworkWriter writer)
    {
        LeaderboardEntry.Serialise(writer);
        writer.Write(DisplayName);
    }

    public void Deserialise(NetworkReader reader)
    {
        LeaderboardEntry = LeaderboardEntry.Read(reader);
        DisplayName = reader.ReadNetworkSerialisable<DisplayName>();
    }
}
