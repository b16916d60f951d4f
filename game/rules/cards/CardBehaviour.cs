/// <summary>What a card does in a match.</summary>
public sealed class CardBehaviour
{
    public CardTags m_Tags { get; init; }

    public CardAbilityContainer[] m_Abilities { get; init; } = [];

    public CardEffectContainer[] m_Effects
    {
        get;
        init
        {
            field = value;
            Index = EffectIndex.Of(value);
        }
    } = [];

    public CardCornerContainer m_CornerInfo { get; init; } = new();

    internal EffectIndex Index { get; private init; }

    /// <summary>Every container of the card: those of its abilities, its own, then each corner's with that corner's abilities.</summary>
    public IEnumerable<CardEffectContainer> AllContainers =>
        [
            .. m_Abilities.SelectMany(static ability => ability.m_AbilityEffects),
            .. m_Effects,
            .. m_CornerInfo.m_Corners.SelectMany(static corner =>
                corner.m_CornerEffects.Concat(corner.m_CornerAbilities.SelectMany(static ability => ability.m_AbilityEffects))
            ),
        ];
}

/// <summary>An ability of a hero, an item or a buff, which its player can activate.</summary>
public sealed class CardAbilityContainer
{
    public AbilityType m_AbilityType { get; init; }

    public CardEffectContainer[] m_AbilityEffects { get; init; } = [];
}

public sealed class CardCornerContainer
{
    public CardCorner[] m_Corners { get; init; } = [];
}

/// <summary>The effects and abilities of one corner of a buff.</summary>
public sealed class CardCorner
{
    public CardEffectContainer[] m_CornerEffects
    {
        get;
        init
        {
            field = value;
            Index = EffectIndex.Of(value);
        }
    } = [];

    public CardAbilityContainer[] m_CornerAbilities { get; init; } = [];

    internal EffectIndex Index { get; private init; }
}

/// <summary>A group of effects that run when a trigger fires and the conditions hold.</summary>
public sealed class CardEffectContainer
{
    public CardEffectContainerFlags m_Flags { get; init; }

    public CardTrigger m_Trigger { get; init; } = new();

    public ConditionCheck m_ConditionCheck { get; init; }

    public CardCondition[] m_Conditions { get; init; } = [];

    public CardEffect[] m_Effects { get; init; } = [];
}
