/// <summary>Presents a starter deck that the player has won.</summary>
public sealed class ClientAwardStarterUI : ClientUIFullScreenSequence
{
    public DeckAsset? deckToOpen { get; set; }
}
