namespace CardData;

/// <summary>The moment at which a container runs. One value, compared for equality: the numbers only look like bits.</summary>
public enum CardEffectContainerFlags
{
    None = 0,
    AtStartOfTurn = 1,
    WhenThisCardEntersPlay = 2,
    AtEndOfTurn = 4,
    WhenThisCardIsDrawn = 5,
    BeforeThisCardIsPlayed = 6,
    PreAutoRotate = 7,
}
