using System.Collections;

/// <summary>A deck that comes with the game.</summary>
[Newtonsoft.Json.JsonConverter(typeof(DeckByName))]
public sealed partial class DeckAsset : IDeck, IEnumerable<CardAsset>
{
    private Dictionary<int, CardAsset>? dictionary;

    public required string Id { get; init; }

    public string frontFacingName { get; init; } = "";

    public required CardAsset hero { get; init; }

    /// <summary>In deck order, each as often as the deck holds it.</summary>
    public CardAsset[] cards { get; init; } = [];

    public string icon { get; init; } = "";

    public string FrontFacingName => frontFacingName;

    public CardAsset Hero => hero;

    public IEnumerable<CardAsset> Deck => cards;

    public IEnumerable<CardAsset> DeckAndHero => cards.Prepend(hero);

    public int Count => cards.Length;

    /// <summary>Each distinct card once, with the hero last.</summary>
    public CardAsset[] Distinct => [.. cards.Append(hero).Distinct()];

    public CardAsset this[int index] => cards[index];

    public bool TryGetValue(int id, out CardAsset? card) =>
        (dictionary ??= Distinct.ToDictionary(static card => card.id)).TryGetValue(id, out card);

    public IEnumerator<CardAsset> GetEnumerator() => ((IEnumerable<CardAsset>)cards).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
