public static partial class CardEffectProcessor
{
    /// <summary>
    /// After an item has come into play: an older copy of it goes, or else its player gives up items until they weigh no
    /// more than is allowed.
    /// </summary>
    public static void DiscardItemsUntilAllowanceMet(Player player, CardInPlay NewItem)
    {
        var state = player.state;
        CardList discarded = [];
        if (state.ItemAlreadyInPlay(NewItem) is { } older) discarded.Add(older);
        else if (state.CalculateRemainingItemAllowance() is var allowance and < 0 && state.m_Items.Count > 0)
        {
            var request = new CardSelectionRequest(NewItem, CardSelectionComparer.Type.ItemWeight, -allowance, CardSelectionType.RemoveItemWeight);
            request.SetCards(state.m_Items);
            discarded = player.SelectCards(request);
        }
        ReorderCardsInPlayOrder(discarded, state.m_Items);
        foreach (var item in discarded)
        {
            item.Location = CardLocation.Hero;
            state.RemoveItem(state.m_Items, item);
            state.MoveToDiscard(item, false);
        }
    }
}
