/// <summary>A card in the source row of a <see cref="CardRowsDialog{TDialog, TData}"/>.</summary>
public abstract class UISelectableCardData(int runtimeCardID, int assetID, bool selectable) : UICardData(runtimeCardID, assetID)
{
    /// <summary>The card may be moved to the destination row.</summary>
    public bool m_selectable = selectable;
}
