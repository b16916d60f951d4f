/// <summary>A card as requests and screens see it: either a live card of a match, or one received over the network.</summary>
public interface ICard
{
    /// <summary>The card's id among its owner's cards: 0 for the hero, then the deck in order.</summary>
    int ID { get; }

    int AssetID { get; }
}

public interface IAbilityCard : ICard
{
    IReadOnlyList<AbilityInfo> Abilities { get; }

    /// <summary>The cards that are stored under it.</summary>
    IReadOnlyList<ICard> Store { get; }
}

public interface IBuffCard : IAbilityCard
{
    sbyte Rotation { get; }

    bool HasAbility { get; }

    bool IsDormant { get; }
}
