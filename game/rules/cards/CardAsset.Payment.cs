/// <summary>How hand cards pay for a combo: each takes the first entry of the cost that it fits.</summary>
public sealed partial class CardAsset
{
    /// <summary>Removes the entry of the cost that this card pays. A wild card pays an entry without specifying which.</summary>
    public void ReduceCostList(CardAsset combo, List<ElementBits> cost, ref int wildCards, Player.ComboFlags flags)
    {
        if (IsCombo)
        {
            foreach (var own in this.cost)
                if (FirstMatch(cost, own.ToElementBits()) is var paid and >= 0)
                {
                    if (IsCrossOrderCombo && !combo.IsCrossOrderCombo)
                        wildCards++;
                    else
                        cost.RemoveAt(paid);
                }
            return;
        }
        if (CountsAsAnyElementForCombo && (flags & Player.ComboFlags.HasAccessTo_Storm_Air) != 0)
        {
            wildCards++;
            return;
        }

        var bits = element.ToElementBits();
        if (((ElementBits)(flags & Player.ComboFlags.AllAccess) & bits) == 0 && (bits & ElementBits.Unaligned) == 0)
            return;
        if (element == Element.Unaligned && (flags & Player.ComboFlags.CanUseUnaligned) != 0)
        {
            if (FirstMatch(cost, ElementBits.Storm_Any) is not (var storm and >= 0))
                return;
            if ((cost[storm] & ElementBits.Storm_Any) == ElementBits.Storm_Any)
                cost.RemoveAt(storm);
            else
                wildCards++;
        }
        else if (FirstMatch(cost, bits) is var match and >= 0)
            cost.RemoveAt(match);
    }

    /// <summary>Returns the offered cards that contribute to the payment. The card offered last is tried first.</summary>
    public static List<ICard> OptimiseComboPayment(
        ICard combo,
        List<ElementBits> cost,
        IReadOnlyList<ICard> payment,
        ref int wildCards,
        Player.ComboFlags flags
    )
    {
        var played = Of(combo);
        var kept = new List<ICard>();
        for (var i = payment.Count - 1; i >= 0; i--)
        {
            var before = cost.Count - wildCards;
            Of(payment[i]).ReduceCostList(played, cost, ref wildCards, flags);
            if (cost.Count - wildCards != before)
                kept.Insert(0, payment[i]);
            if (cost.Count - wildCards < 1)
                break;
        }
        return kept;
    }

    internal static CardAsset Of(ICard card) => card is CardInPlay live ? live.Asset : CardsAsset.FindCard(card.AssetID)!;

    private static int FirstMatch(List<ElementBits> cost, ElementBits bits)
    {
        for (var i = 0; i < cost.Count; i++)
            if ((cost[i] & bits) != 0)
                return i;
        return -1;
    }
}
