/// <summary>
/// Counts what the cards of a match have made use of, for reports on a card set: effects that ran or changed an amount,
/// triggers that matched, conditions that held. A match that nobody examines has none.
/// </summary>
public sealed class EffectTally
{
    private readonly Dictionary<Enum, int> counts = [];

    public int this[Enum word] => counts.GetValueOrDefault(word);

    public void Count(Enum word) => counts[word] = this[word] + 1;

    public void Add(EffectTally other)
    {
        foreach (var (word, count) in other.counts)
            counts[word] = this[word] + count;
    }

    internal void Count(CardEffect effect)
    {
        Count(effect.m_Type);
        if (effect.m_Type == EffectType.Bespoke)
            Count(effect.m_BespokeEffectType);
    }

    internal void Count(CardEffectContainer container)
    {
        Count(container.m_Trigger.m_Type);
        Count(container.m_Flags);
    }
}
