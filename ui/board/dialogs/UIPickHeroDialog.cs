/// <summary>Asks for a hero, who is picked on the board. Only declared: it shows the card and takes no answer yet.</summary>
public sealed class UIPickHeroDialog() : BoardDialog(UIDialogManager.DialogFlag.PickHeroDialog)
{
    public void ShowHeroDialog(int playerID, int runtimeID, int assetID, int[] players, Action<int> onOK) =>
        Open(playerID, runtimeID, assetID);

    public void OnClickedHeroCard(int seat, int runtimeID, int assetID) { }

    protected override SceneObject[] BuildContent() => [m_card.Object];
}
