/// <summary>An AI opponent in the practice menu.</summary>
public sealed class PlayAIUIMenuOption : IntermediateMenuOption
{
    /// <summary>The deck that it plays.</summary>
    public required DeckAsset starterDeck { get; init; }

    /// <summary>The picture of the deck that a first victory over it wins.</summary>
    public required Sprite starterDeckImage { get; init; }

    public override string Text => starterDeck.Hero.frontFacingName;
}
