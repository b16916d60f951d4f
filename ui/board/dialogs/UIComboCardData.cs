/// <summary>A card that the <see cref="UIComboDialog"/> offers as payment.</summary>
public sealed class UIComboCardData(int runtimeCardID = -1, int assetID = -1, bool selectable = false)
    : UISelectableCardData(runtimeCardID, assetID, selectable);
