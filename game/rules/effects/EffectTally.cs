/// <summary>Counts the effects, triggers and conditions that a match used, for reports on a card set. Ordinary matches have none.</summary>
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
