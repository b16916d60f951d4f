/// <summary>A deck as a match needs it, whether built-in or made by a player.</summary>
public interface IDeck
{
    string Id { get; }

    string FrontFacingName { get; }

    CardAsset Hero { get; }

    /// <summary>The cards in deck order, without the hero.</summary>
    IEnumerable<CardAsset> Deck { get; }

    IEnumerable<CardAsset> DeckAndHero { get; }
}
