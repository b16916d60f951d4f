/// <summary>Asks for a selection of cards. Only declared: it shows the card and the destination row, and takes no answer yet.</summary>
public sealed class UIMoveCardsDialog() : BoardDialog(UIDialogManager.DialogFlag.MoveCardsDialog)
{
    public readonly UIBuffLane m_destination = new();

    public void ShowMoveCardsDialog(
        int playerID,
        int runtimeID,
        int assetID,
        List<UIMoveCardsData> cards,
        List<AbilityInfo> abilities,
        Action<UIMoveCardsDialog, int, int, int>? onSource,
        Action<UIMoveCardsDialog, int, int, int>? onDestination,
        Action<UIMoveCardsDialog, int> onAbility,
        int helpTextFlags,
        string? legend
    ) => Open(playerID, runtimeID, assetID);

    public void AddDestinationCard(int playerID, int runtimeID, int assetID) => m_destination.AddCard(playerID, runtimeID, assetID);

    public void ClearDestinationCards() => m_destination.ClearBuffLane();

    protected override SceneObject[] BuildContent() => [m_card.Object, m_destination.Build(Rects.Bottom(156))];
}
