/// <summary>A card that the <see cref="UIMoveCardsDialog"/> offers.</summary>
public sealed class UIMoveCardsData(int runtimeCardID = -1, int assetID = -1, bool selectable = false)
    : UISelectableCardData(runtimeCardID, assetID, selectable);
