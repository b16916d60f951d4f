/// <summary>What a match needs of a deck, whoever built it.</summary>
public interface IDeck
{
    string Id { get; }

    string FrontFacingName { get; }

    CardAsset Hero { get; }

    /// <summary>The cards in deck order, without the hero.</summary>
    IEnumerable<CardAsset> Deck { get; }

    IEnumerable<CardAsset> DeckAndHero { get; }
}
