using System.Numerics;

/// <summary>Flies the local player's hero card to the chosen destination, shrinking it to nothing.</summary>
public sealed class MatchmakingHeroCard : Component
{
    private const float MoveSeconds = 0.5f;

    private Routine? flight;

    public void SetDestination(RectPlacement destination)
    {
        if (!IsLive)
            return;
        var path = new Flight
        {
            Seconds = MoveSeconds,
            Ease = Ease.Linear,
            EndScale = 0,
            Trail = Palette.Gold,
        };
        flight = Run(path.Fly(Object, destination));
    }

    /// <summary>Puts the card back at its place, in its full size.</summary>
    public void Return()
    {
        flight?.Stop();
        this.Rect.AnchoredPosition = Vector2.Zero;
        Placement.LocalScale = Vector3.One;
    }
}
