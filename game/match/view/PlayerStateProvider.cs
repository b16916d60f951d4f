/// <summary>One player's side of the board as a view shows it: a snapshot, which a view may keep.</summary>
public sealed class PlayerStateProvider
{
    public int health { get; init; }

    public IAbilityCard? hero { get; init; }

    public IReadOnlyList<IAbilityCard> items { get; init; } = [];

    public IReadOnlyList<ICard> hand { get; init; } = [];

    public IReadOnlyList<IBuffCard> buffs { get; init; } = [];

    /// <summary>The whole discard pile, top first. Cards that the viewer may not see have the id 0.</summary>
    public IReadOnlyList<ICard> discard { get; init; } = [];

    /// <summary>What everybody may see of the pile, the latest first.</summary>
    public IReadOnlyList<ICard> lastDiscards { get; init; } = [];

    public int deckCount { get; init; }
}
