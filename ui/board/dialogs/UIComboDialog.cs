using CardData;

/// <summary>Asks for the payment of a combo. Only declared: it shows the card and takes no answer yet.</summary>
public sealed class UIComboDialog() : BoardDialog(UIDialogManager.DialogFlag.ComboDialog)
{
    public void ShowComboDialog(
        int playerID,
        int runtimeID,
        int assetID,
        List<ElementBits> cost,
        List<UIComboCardData> cards,
        Action<UIComboDialog, int, int, int> onSource,
        Action<UIComboDialog, int, int, int> onDestination,
        Action<UIComboDialog> onOK,
        Action? onCancel
    ) => Open(playerID, runtimeID, assetID);

    protected override SceneObject[] BuildContent() => [m_card.Object];
}
