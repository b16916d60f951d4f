/// <summary>A card as questions and screens see it: alive in a match, or as it came over the network.</summary>
public interface ICard
{
    /// <summary>Its number among its owner's cards: 0 the hero, then the deck in its order.</summary>
    int ID { get; }

    int AssetID { get; }
}

public interface IAbilityCard : ICard
{
    IReadOnlyList<AbilityInfo> Abilities { get; }

    /// <summary>The cards that lie under it.</summary>
    IReadOnlyList<ICard> Store { get; }
}

public interface IBuffCard : IAbilityCard
{
    sbyte Rotation { get; }

    bool HasAbility { get; }

    bool IsDormant { get; }
}
