/// <summary>The player component that submits the levels of printed cards to the leaderboards.</summary>
public interface ILibraryLeaderboards
{
    /// <param name="specificArchetypeIds">The ids of the cards that changed, or null for all.</param>
    void SendCardLevelUpdate(HashSet<int>? specificArchetypeIds);
}
