namespace CardData;

public enum PlayableStatus
{
    CannotPlay,
    CanPlay,
    Optimal,
}
