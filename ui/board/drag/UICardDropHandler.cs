/// <summary>Makes its object and everything below it a place to drop a <see cref="UICardDrag"/> card.</summary>
/// <param name="m_DropEvent">Gets the card's seat, runtime id and asset id.</param>
public sealed class UICardDropHandler(Action<int, int, int> m_DropEvent) : Component, IDrop
{
    public void OnDrop(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || UICardDrag.GetDraggedObject()?.GetCardInfo() is not { } card)
            return;
        UICardDrag.SetDraggedObject(null);
        m_DropEvent(card.GetPlayerID(), card.GetRuntimeCardID(), card.GetAssetID());
    }
}
