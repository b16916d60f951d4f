/// <summary>
/// Copies the tint of this object's graphic to other graphics, such as everything on a button. It runs last in each frame.
/// </summary>
public sealed class UITintMulticaster : Component
{
    private Color lastOriginalColour;
    private Color lastModifiedColour = new(float.NaN, 0, 0);

    public Graphic[] broadcastList = [];

    /// <summary>What would be seen through turns towards <see cref="alphaFadeColour"/> instead.</summary>
    public bool forceOpaque;

    public Color alphaFadeColour;

    protected override void OnEnabled() => Stage.Of(World).Updating += Broadcast;

    protected override void OnDisabled() => Stage.Of(World).Updating -= Broadcast;

    private void Broadcast()
    {
        if (Object.Get<Graphic>() is not { } own)
            return;
        // Its own work of the last frame is not to be worked on again.
        if (own.Tint != lastModifiedColour)
            lastOriginalColour = own.Tint;
        var tint = lastOriginalColour;
        if (forceOpaque)
            tint = Color.Lerp(tint, alphaFadeColour, (1 - tint.A) * alphaFadeColour.A) with { A = 1 };
        own.Tint = lastModifiedColour = tint;
        foreach (var other in broadcastList)
            other.Tint = tint;
    }
}
