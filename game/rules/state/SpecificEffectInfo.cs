/// <summary>
/// An effect pass: what just happened, offered to the cards that may answer it. Handlers answer through it as well
/// (damage that is cancelled, healing that is reduced), so it is handed on by reference.
/// </summary>
public struct SpecificEffectInfo
{
    /// <summary>A pass that says nothing yet, for handlers that are called outside any.</summary>
    public SpecificEffectInfo() { }

    /// <summary>A moment of the turn.</summary>
    public SpecificEffectInfo(CardEffectContainerFlags Flags)
        : this(TriggerType.None) => m_Flags = Flags;

    /// <summary>Creates a pass for a trigger.</summary>
    public SpecificEffectInfo(TriggerType trigger)
        : this() => AddTriggerType(trigger);

    /// <summary>Asks only for effects of one type: this is how state that follows from the cards in play is worked out anew.</summary>
    public SpecificEffectInfo(EffectType type, BespokeEffectType bespoke = BespokeEffectType.None)
        : this(TriggerType.None) => SetSpecificEffectType(type, bespoke);

    /// <summary>Something that a card did, or that happened to it.</summary>
    public SpecificEffectInfo(CardInPlay Triggerer, TriggerType trigger, int Amount)
        : this(trigger)
    {
        m_CardType = Triggerer.Asset.GetCardType();
        m_CardCategory = Triggerer.ActionedCategory;
        m_TriggeringCard = Triggerer;
        m_Amount = Amount;
    }

    public CardEffectContainerFlags m_Flags;
    public EffectType m_SpecificEffectType = EffectType.None;
    public BespokeEffectType m_SpecificBespokeType = BespokeEffectType.None;
    public CardType m_CardType = CardType.Any;
    public CardCategory m_CardCategory = CardCategory.Any;
    public CardInPlay? m_TriggeringCard;
    public Player? m_OwningPlayer;
    public Player? m_TriggeringPlayer;

    /// <summary>The player whose healing a reduction must concern.</summary>
    public Player? m_AttackerOrReceiver;

    public int m_Amount;

    /// <summary>How many containers of the current card the pass has reached.</summary>
    public int m_EffectIndex;

    public int m_HealReduction;
    public int m_DamageBeingDealt;
    public CardInPlay? m_LastDrawnCard;

    /// <summary>What the pass is about when several buffs leave play together.</summary>
    public int m_Actions;
    public int m_Combos;

    /// <summary>The elements of those buffs.</summary>
    public ElementBits m_Elements;

    internal ulong m_TriggerTypes;

    public void AddTriggerType(TriggerType trigger) => m_TriggerTypes |= EffectIndex.BitOf(trigger);

    public readonly bool Has(TriggerType trigger) => (m_TriggerTypes & EffectIndex.BitOf(trigger)) != 0;

    public void SetSpecificEffectType(EffectType type, BespokeEffectType bespoke)
    {
        m_SpecificEffectType = type;
        m_SpecificBespokeType = bespoke;
    }

    /// <summary>Counts a buff among those that the pass is about.</summary>
    public void AddBuff(CardInPlay buff)
    {
        m_Elements |= buff.Asset.Elements;
        if (buff.Asset.IsCombo)
            m_Combos++;
        else
            m_Actions++;
    }

    public readonly bool Wants(CardEffect effect) =>
        m_SpecificEffectType == EffectType.None
        || (effect.m_Type == m_SpecificEffectType && effect.m_BespokeEffectType == m_SpecificBespokeType);

    /// <summary>No trigger, moment or effect type is named: the pass in which a buff does what its corner shows.</summary>
    public readonly bool IsPlain =>
        m_Flags == CardEffectContainerFlags.None
        && m_TriggerTypes == EffectIndex.BitOf(TriggerType.None)
        && m_SpecificEffectType == EffectType.None;
}
