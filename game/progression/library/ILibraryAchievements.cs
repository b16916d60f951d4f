/// <summary>The player component that counts owned cards towards achievements.</summary>
public interface ILibraryAchievements
{
    /// <summary>Called when the player gets their first copy of a card.</summary>
    void UpdateAchievementProgress(CardLibraryServer cardLibrary);
}
