/// <summary>Asks for buffs, which are picked in the lanes. Only declared: it shows the card and takes no answer yet.</summary>
public sealed class UIPickBuffsDialog() : BoardDialog(UIDialogManager.DialogFlag.PickBuffsDialog)
{
    public void ShowBuffsDialog(
        int playerID,
        int runtimeID,
        int assetID,
        int[] players,
        int numbuffs,
        bool removalOptional,
        bool amountOptional,
        bool multiHeroSelect,
        Action<List<UICardInfo>, UIPickBuffsDialog> onBuffClicked,
        Action<List<UICardInfo>> onOK
    ) => Open(playerID, runtimeID, assetID);

    public void OnClickedBuffCard(int seat, int runtimeID, int assetID) { }

    protected override SceneObject[] BuildContent() => [m_card.Object];
}
