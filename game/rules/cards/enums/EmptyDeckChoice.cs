namespace CardData;

/// <summary>What an AI gives up when its deck is empty.</summary>
public enum EmptyDeckChoice
{
    Hand,
    Items,
    Buffs,
}
