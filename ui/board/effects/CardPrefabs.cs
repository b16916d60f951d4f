/// <summary>Effects for particular cards.</summary>
public sealed class CardPrefabs(params CardPrefabs.Entry[] entries)
{
    public int Count => entries.Length;

    public Template? this[int cardID] => entries.FirstOrDefault(entry => entry.card?.id == cardID)?.prefab;

    public sealed record Entry(CardAsset? card, Template prefab);
}
