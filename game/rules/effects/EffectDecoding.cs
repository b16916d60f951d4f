public static class EffectDecoding
{
    /// <summary>
    /// Reads an effect's arguments for the card that carries it. Most other fields keep what an earlier effect of the container left
    /// in them.
    /// </summary>
    public static void SetCardEffectInfo(this CardEffect effect, Player player, CardInPlay card, ref CardEffectInfo info)
    {
        info.m_Target = TargetType.Recipient;
        info.m_ExtraCornerAmount = 0;
        info.m_DialogLegend = effect.m_UIDialogLegend;
        foreach (var argument in effect.Layout)
        {
            var slot = argument.Slot;
            switch (argument.Kind)
            {
                case ArgumentKind.Plain:
                    info[argument.Field] = effect.Value(slot);
                    break;
                case ArgumentKind.Amount or ArgumentKind.BareAmount:
                    var type = (CardValueType)effect.Value(slot);
                    info[argument.Field] = card.GetValue(player, type, effect.Value(slot + 1), argument.Kind == ArgumentKind.Amount);
                    if (argument.OtherSlot >= 0)
                        info.m_ExtraCornerAmount = type == CardValueType.FromCorner ? effect.Value(argument.OtherSlot) : 0;
                    break;
                case ArgumentKind.Elements:
                    info[argument.Field] = (int)(
                        ((Element)effect.Value(slot)).ToElementBits() | ((Element)effect.Value(slot + 1)).ToElementBits()
                    );
                    break;
                case ArgumentKind.ElementUnlessCombo:
                    info[argument.Field] = info.m_CardType == CardType.Combo ? (int)Element.Any : effect.Value(slot);
                    break;
            }
        }
    }
}
